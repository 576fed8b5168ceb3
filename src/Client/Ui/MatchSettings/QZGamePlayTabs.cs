namespace Client;

/// <summary>The tabs of the match settings, in their order.</summary>
public enum QZGamePlayTabs { eGeneral, eMode, eVoiceChat, eStreamerPrivacy }
