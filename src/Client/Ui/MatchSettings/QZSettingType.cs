namespace Client;

/// <summary>The lists of options in the match settings: for all modes, for one hidden-role mode each, and for the privacy of streamers.</summary>
public enum QZSettingType { eGeneral, eMurderMystery, eHideAndSeek, eCopsAndRobber, eStreamerPrivacy }
