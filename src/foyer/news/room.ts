import './news.css';
import { addPages } from '../../shell/state/pages';
import { renderAnnounce } from './page';

addPages({ announce: renderAnnounce });
