using VelMora.Voice;

namespace QZ.VoiceChat;

/// <summary>The voice settings of the current room, and the state in which the player joins.</summary>
public readonly record struct VoiceChatSettings(VoiceChatSettingsConfig? voiceChatSettingConfig, VoiceCallSetting audioSetting, bool isVoiceChatAllowed);
