using VelMora.Voice;

namespace QZ.VoiceChat;

/// <summary>How voices are handled in the current room, and with what the player joins.</summary>
public readonly record struct VoiceChatSettings(VoiceChatSettingsConfig? voiceChatSettingConfig, VoiceCallSetting audioSetting, bool isVoiceChatAllowed);
