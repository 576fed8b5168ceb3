namespace VelMora.Voice;

/// <summary>Options of the voice chat client, from the remote settings.</summary>
/// <param name="EnableExternalRender">True if voices follow the volume that the player has set for the game's sounds; null for the client's default.</param>
/// <param name="CustomSettingDict">Further options by name, which not every client supports.</param>
public readonly record struct AudioSDKSetting(
    bool EnableAEC, bool EnableSpeakerOnJoin, bool? EnableExternalRender, IReadOnlyDictionary<string, int> CustomSettingDict);
