namespace Client;

/// <summary>How far I am with a player on the way to friendship.</summary>
public enum PlayerAsFriendState { eRequestSent, eRequestRecieved, eFriend, eMe, eAddFriend }
