using VelMora.Voice;

namespace QZ.VoiceChat;

/// <summary>The voice settings of the current room, and whether microphone and speaker are on when the player joins.</summary>
public readonly record struct VoiceChatSettings(VoiceChatSettingsConfig? voiceChatSettingConfig, VoiceCallSetting audioSetting, bool isVoiceChatAllowed);
