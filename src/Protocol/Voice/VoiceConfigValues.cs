namespace VelMora.Core;

/// <summary>The mute settings that every file of voice rules has.</summary>
public static class VoiceConfigValues
{
    /// <summary>Also stands in for one that the file lacks.</summary>
    public const string All = "all";
    public const string Alive = "alive";
    public const string Ghost = "ghost";
    public const string Meeting = "meeting";
    public const string None = "none";
}
