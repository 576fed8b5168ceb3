namespace Client;

/// <summary>How the local player is related to another player.</summary>
public enum PlayerAsFriendState { eRequestSent, eRequestRecieved, eFriend, eMe, eAddFriend }
