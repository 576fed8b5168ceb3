namespace Protocol.Rooms;

/// <summary>Settings of a classic room that its host can change. Actor-component rooms have only the lock.</summary>
public enum GameSettingOption
{
    eRecommendedSetting, eEjectReveal, eAnonymousVoting, eTaskBarUpdates, eEmergencyMeetingCount, eEmergencyMeetingCoolDown,
    ePlayerSpeed, eDiscussionTime, eVotingTime, ePumbleVision, eDevilVison, eKillCoolDownTime, eShortTask, eLongTask, eVoiceChat,
    eNoOfHideSpots, eHideCoolDown, eHideEjectCoolDown, eMaze, ePlayerCountForMaze, eMazeCoolDown, eHideRoomCode, eLockLobby,
}
