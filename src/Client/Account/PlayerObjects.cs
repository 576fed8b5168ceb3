using QZ_MiniTasks;

namespace Client;

/// <summary>Objects that belong to the signed-in player. They are released when another account signs in and when the game ends.</summary>
public static class PlayerObjects
{
    /// <summary>Keys of the stored settings that belong to the computer and not to the player: frame rate, volumes and server region.</summary>
    static readonly string[] sComputerSettings =
    [
        ProfileManager.kFps, QZ_SoundManager.kSFXVolumneKey, QZ_SoundManager.kBgMusicVolumneKey,
        QZRegionServerManager.kGameRegionKey, QZRegionServerManager.kChosenKey,
    ];

    static readonly List<IPlayerObject> sHeld = [];

    /// <summary>The current objects, in the order in which they were made.</summary>
    public static IReadOnlyList<IPlayerObject> All => sHeld;

    internal static void Add(IPlayerObject belonging)
    {
        if (sHeld.Count == 0) App.Quitting += ReleaseAll;
        sHeld.Add(belonging);
    }

    /// <summary>Releases all objects and deletes everything that is stored about the player on this computer. Settings of the computer stay.</summary>
    public static void ReleaseAllAndErase()
    {
        ReleaseAll();
        var kept = LocalStorage.Instance.GetSerializedData().Where(entry => sComputerSettings.Contains(entry.Key)).ToDictionary();
        LocalStorage.Instance.DeleteAll();
        LocalStorage.Instance.DeserializeData(kept);
    }

    /// <summary>Releases all objects, the newest first, since newer ones may depend on older ones. All stay accessible until the last has ended.</summary>
    public static void ReleaseAll()
    {
        for (var ended = 0; ended < sHeld.Count;)
        {
            var ending = sHeld[ended..];
            ended = sHeld.Count;
            for (var i = ending.Count - 1; i >= 0; i--) Safely.Call(ending[i].Release);
        }
        foreach (var belonging in sHeld) belonging.Forget();
        sHeld.Clear();
        App.Quitting -= ReleaseAll;
    }
}
