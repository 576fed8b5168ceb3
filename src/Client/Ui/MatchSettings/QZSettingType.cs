namespace Client;

/// <summary>The lists of options in the layout.</summary>
public enum QZSettingType { eGeneral, eMurderMystery, eHideAndSeek, eCopsAndRobber, eStreamerPrivacy }
