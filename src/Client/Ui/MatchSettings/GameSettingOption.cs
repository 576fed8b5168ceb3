namespace Client;

/// <summary>The rules of a room that its host can change.</summary>
public enum GameSettingOption
{
    eRecommendedSetting, eEjectReveal, eAnonymousVoting, eTaskBarUpdates, eEmergencyMeetingCount, eEmergencyMeetingCoolDown,
    ePlayerSpeed, eDiscussionTime, eVotingTime, ePumbleVision, eDevilVison, eKillCoolDownTime, eShortTask, eLongTask, eVoiceChat,
    eNoOfHideSpots, eHideCoolDown, eHideEjectCoolDown, eMaze, ePlayerCountForMaze, eMazeCoolDown, eHideRoomCode, eLockLobby,
}

/// <summary>How an option is edited: on or off, in steps, or as one of several named values.</summary>
public enum GameSettingValueUpdateType { eToggle, eRange, eDropDown }

/// <summary>The lists of options in the layout.</summary>
public enum QZSettingType { eGeneral, eMurderMystery, eHideAndSeek, eCopsAndRobber, eStreamerPrivacy }

/// <summary>The tabs of the match settings, in their order.</summary>
public enum QZGamePlayTabs { eGeneral, eMode, eVoiceChat, eStreamerPrivacy }
