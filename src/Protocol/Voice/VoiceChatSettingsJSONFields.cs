namespace VelMora.Core;

/// <summary>Name and keys of the file with the rules for the voice chat.</summary>
public static class VoiceChatSettingsJSONFields
{
    public const string JSONFileName = "jsons/zor_voicechatsettings";
    public const string RootKey = "zor_voicechatsettings";
    public const string ConfigsKey = "configs";
    public const string CanSpectatorsJoinVoiceChatKey = "allow_vc_spec";
    public const string PrivateVoiceChatMinPlayerCountKey = "vpr_cnt";
    public const string PublicVoiceChatMinPlayerCountKey = "vpub_cnt";
}
