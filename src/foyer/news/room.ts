import './news.css';
import { addPages } from '../../shell/pages';
import { renderAnnounce } from './page';

addPages({ announce: renderAnnounce });
