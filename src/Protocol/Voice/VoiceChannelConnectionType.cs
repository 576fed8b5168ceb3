namespace VelMora.Core;

/// <summary>When players are connected to their voice channel.</summary>
public enum VoiceChannelConnectionType { AlwaysOn, OnlyOnTalkOrListen }
