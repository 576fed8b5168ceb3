namespace VelMora.Core;

/// <summary>Ids of the mute settings in the file with the rules for the voice chat.</summary>
public static class VoiceConfigValues
{
    /// <summary>Id of the setting that lets everybody talk and listen. It is also used in place of a setting that is missing in the file.</summary>
    public const string All = "all";
    public const string Alive = "alive";
    public const string Ghost = "ghost";
    public const string Meeting = "meeting";
    public const string None = "none";
}
