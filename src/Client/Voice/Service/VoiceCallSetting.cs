namespace VelMora.Voice;

/// <summary>With what a player joins a voice channel.</summary>
public readonly record struct VoiceCallSetting(bool enableMic, bool enableSpeaker);
