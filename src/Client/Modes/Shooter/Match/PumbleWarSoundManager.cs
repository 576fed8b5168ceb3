namespace Client;

/// <summary>Loads some sounds of the match screens in advance, so that the game doesn't stutter when they are played.</summary>
public sealed class PumbleWarSoundManager : Component
{
    const string PUMBLE_WAR_LABEL = "pumble_war";

    readonly List<Sound> AudioClipAssets = [];

    public static PumbleWarSoundManager? Instance { get; private set; }

    public Task LoadAudios(string label) => AddressablesUtility.LoadAddressableByLabel(label, AudioClipAssets);

    public Sound? GetAudioByKey(string key) => AudioClipAssets.SingleOrDefault(clip => clip.Name.Contains(key, StringComparison.Ordinal));

    protected override void OnCreated()
    {
        if (Instance.IsAlive()) Node.Destroy();
        else Instance = this;
    }

    protected override void OnFirstFrame()
    {
        if (Instance != this) return;
        Node.SetParent(parent: null);
        Node.Lasts = true;
        _ = LoadAudios(PUMBLE_WAR_LABEL);
    }
}
