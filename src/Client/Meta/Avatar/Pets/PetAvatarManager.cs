namespace Client;

/// <summary>The figure and the voices of all pets, at hand before the first of them is seen or heard.</summary>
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

    /// <summary>What has not been loaded yet comes with the game all the same.</summary>
    static T? Find<T>(List<T> loaded, string key) where T : class =>
        loaded.Find(asset => AddressablesUtility.NameOf(asset).Contains(key, StringComparison.OrdinalIgnoreCase)) ?? Content.Get<T>(key);
}
