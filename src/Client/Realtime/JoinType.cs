namespace Client;

/// <summary>How the player got the code of a room.</summary>
public enum JoinType : byte { CODE = 1, GAME_INVITE = 2, FROM_FRIEND_LIST = 3 }
