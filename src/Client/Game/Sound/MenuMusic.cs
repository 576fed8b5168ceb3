using QZ_MiniTasks;

namespace Client;

/// <summary>Music of the menus. The season pass has its own, all others share theirs.</summary>
public static class MenuMusic
{
    static Sound? OfSeason => Content.Get<Sound>(AudioClipHandler.BattlePassBgClip);

    public static void PlaySeason() => QZ_SoundManager.Instance.PlayBgMusic(OfSeason);

    /// <summary>Plays the music of the menus again, after a screen that had its own or none.</summary>
    public static void Resume()
    {
        if (UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId)) PlaySeason();
        else QZ_SoundManager.Instance.PlayBgClip();
    }

    /// <summary>Ends the music of the season pass, unless something else is playing already.</summary>
    public static void EndSeason()
    {
        var source = QZ_SoundManager.Instance.GetAudioSorce();
        if (source.IsPlaying && source.Clip == OfSeason) Resume();
    }
}
