namespace Client;

/// <summary>How the player joined a match.</summary>
public enum GameJoinType { None, Host_Match, Quick_Play, Join_Match, Friends_Tab_Join, Inbox, Shared_Link, Match_End_Replay, Event_Btn }
