-- What an answer says beside its data is repeated with it.
update requestsOnce set answer = json_object('data', json(answer));
