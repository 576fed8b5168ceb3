namespace VelMora.Voice;

/// <summary>How the voice service is to sound, as the remote settings say.</summary>
/// <param name="EnableExternalRender">The game renders the voices like its own sounds, at the volume that the player has chosen for those.</param>
/// <param name="CustomSettingDict">What only some services know, by name.</param>
public readonly record struct AudioSDKSetting(
    bool EnableAEC, bool EnableSpeakerOnJoin, bool? EnableExternalRender, IReadOnlyDictionary<string, int> CustomSettingDict);
