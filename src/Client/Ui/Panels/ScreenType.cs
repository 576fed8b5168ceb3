namespace Client;

/// <summary>Panels outside the screen stack.</summary>
public enum ScreenType { eLoadingScreen, eGameTutorialScreen, eVoiceChatScreen, eNone }
