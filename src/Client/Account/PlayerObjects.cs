using QZ_MiniTasks;

namespace Client;

/// <summary>
/// Objects that belong to the signed-in player. They are released when another account signs in, when the player deletes their account, and when the game
/// ends.
/// </summary>
public static class PlayerObjects
{
    /// <summary>Keys of the stored settings that belong to the computer and not to the player: frame rate, volumes and server region.</summary>
    static readonly string[] sComputerSettings =
    [
        ProfileManager.kFps, QZ_SoundManager.kSFXVolumneKey, QZ_SoundManager.kBgMusicVolumneKey,
        QZRegionServerManager.kGameRegionKey, QZRegionServerManager.kChosenKey,
    ];

    static readonly List<IPlayerObject> sObjects = [];

    /// <summary>The current objects, in the order in which they were made.</summary>
    public static IReadOnlyList<IPlayerObject> All => sObjects;

    internal static void Add(IPlayerObject playerObject)
    {
        if (sObjects.Count == 0) App.Quitting += ReleaseAll;
        sObjects.Add(playerObject);
    }

    /// <summary>Releases all objects and clears the local storage, except for the settings of the computer.</summary>
    public static void ReleaseAllAndErase()
    {
        ReleaseAll();
        var kept = LocalStorage.Instance.GetSerializedData().Where(entry => sComputerSettings.Contains(entry.Key)).ToDictionary();
        LocalStorage.Instance.DeleteAll();
        LocalStorage.Instance.DeserializeData(kept);
    }

    /// <summary>Releases all objects, the newest first, since newer ones may depend on older ones. All stay accessible until the last is released.</summary>
    public static void ReleaseAll()
    {
        // Releasing an object may create others, which are released in the next round.
        int releasedCount = 0;
        while (releasedCount < sObjects.Count)
        {
            var newestFirst = sObjects[releasedCount..];
            newestFirst.Reverse();
            foreach (var playerObject in newestFirst) Safely.Call(playerObject.Release);
            releasedCount += newestFirst.Count;
        }
        foreach (var playerObject in sObjects) playerObject.Forget();
        sObjects.Clear();
        App.Quitting -= ReleaseAll;
    }
}
