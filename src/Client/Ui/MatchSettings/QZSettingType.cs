namespace Client;

/// <summary>The lists of options in the match settings.</summary>
public enum QZSettingType { eGeneral, eMurderMystery, eHideAndSeek, eCopsAndRobber, eStreamerPrivacy }
