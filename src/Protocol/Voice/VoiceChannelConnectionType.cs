namespace VelMora.Core;

/// <summary>When a player is connected to his voice channel.</summary>
public enum VoiceChannelConnectionType { AlwaysOn, OnlyOnTalkOrListen }
