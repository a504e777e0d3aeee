-- The lines that the player has said so far, by their place in the script.
alter table scriptPlays add column answerPositions text not null default '[]';
