namespace Client;

/// <summary>The panels that stand beside the screen stack.</summary>
public enum ScreenType { eLoadingScreen, eGameTutorialScreen, eVoiceChatScreen, eNone }
