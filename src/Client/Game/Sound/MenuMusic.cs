using QZ_MiniTasks;

namespace Client;

/// <summary>The season's foyer has music of its own, all other menus share theirs.</summary>
public static class MenuMusic
{
    static Sound? OfSeason => Content.Get<Sound>(AudioClipHandler.BattlePassBgClip);

    public static void PlaySeason() => QZ_SoundManager.Instance.PlayBgMusic(OfSeason);

    /// <summary>After a screen has played something else, or nothing.</summary>
    public static void Resume()
    {
        if (UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId)) PlaySeason();
        else QZ_SoundManager.Instance.PlayBgClip();
    }

    /// <summary>What somebody else plays by now goes on.</summary>
    public static void EndSeason()
    {
        var source = QZ_SoundManager.Instance.GetAudioSorce();
        if (source.IsPlaying && source.Clip == OfSeason) Resume();
    }
}
