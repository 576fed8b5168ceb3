namespace Client;

/// <summary>Loads the figure and the sounds of all pets at the start.</summary>
public sealed class PetAvatarManager : MonoBehaviorSingletonPersistentOnCreate<PetAvatarManager>
{
    const string kLabel = "pet";

    public List<SkeletonData> PetSkeletonAssets { get; } = [];
    public List<Sound> PetAudioClipAssets { get; } = [];

    public async Task DownloadAssets()
    {
        PetSkeletonAssets.Clear();
        await AddressablesUtility.LoadAddressableByLabel(kLabel, PetSkeletonAssets);
        PetAudioClipAssets.Clear();
        await AddressablesUtility.LoadAddressableByLabel(kLabel, PetAudioClipAssets);
    }

    public SkeletonData? GetPetSkeletonAssetByKey(string key) => Find(PetSkeletonAssets, key);
    public Sound? GetPetAudioByKey(string key) => Find(PetAudioClipAssets, key);

    /// <summary>Finds a loaded asset, or else reads it from the game's content.</summary>
    static T? Find<T>(List<T> loaded, string key) where T : class =>
        loaded.Find(asset => AddressablesUtility.NameOf(asset).Contains(key, StringComparison.OrdinalIgnoreCase)) ?? Content.Get<T>(key);
}
