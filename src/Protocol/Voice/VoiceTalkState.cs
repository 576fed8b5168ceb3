namespace VelMora.Core;

/// <summary>Who may talk, or listen.</summary>
public enum VoiceTalkState { None, All, AliveOnly, DeadOnly }
