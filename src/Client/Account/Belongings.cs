using QZ_MiniTasks;

namespace Client;

/// <summary>All that belongs to the signed-in player. It goes with him: when another account comes, and when the game ends.</summary>
public static class Belongings
{
    /// <summary>How smooth and how loud the game is and where the computer stands: that says nothing of who plays.</summary>
    static readonly string[] sOfComputer =
    [
        ProfileManager.kFps, QZ_SoundManager.kSFXVolumneKey, QZ_SoundManager.kBgMusicVolumneKey,
        QZRegionServerManager.kGameRegionKey, QZRegionServerManager.kChosenKey,
    ];

    static readonly List<IBelonging> sHeld = [];

    /// <summary>In the order in which they were made.</summary>
    public static IReadOnlyList<IBelonging> Held => sHeld;

    internal static void Hold(IBelonging belonging)
    {
        if (sHeld.Count == 0) App.Quitting += LetGo;
        sHeld.Add(belonging);
    }

    /// <summary>He does not come back: what the computer keeps of him from one start to the next goes too.</summary>
    public static void LetGoForGood()
    {
        LetGo();
        var kept = LocalStorage.Instance.GetSerializedData().Where(entry => sOfComputer.Contains(entry.Key)).ToDictionary();
        LocalStorage.Instance.DeleteAll();
        LocalStorage.Instance.DeserializeData(kept);
    }

    /// <summary>The last made ends first, as it may build on those before. All can still be asked until the last has ended.</summary>
    public static void LetGo()
    {
        for (var ended = 0; ended < sHeld.Count;)
        {
            var ending = sHeld[ended..];
            ended = sHeld.Count;
            for (var i = ending.Count - 1; i >= 0; i--) Safely.Call(ending[i].End);
        }
        foreach (var belonging in sHeld) belonging.Forget();
        sHeld.Clear();
        App.Quitting -= LetGo;
    }
}
