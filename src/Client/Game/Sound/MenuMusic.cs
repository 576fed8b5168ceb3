using QZ_MiniTasks;

namespace Client;

/// <summary>Music of the season pass, the lobbies and the other menus.</summary>
public static class MenuMusic
{
    /// <summary>Music of the lobby in which the player is; null outside of lobbies.</summary>
    static Sound? sLobbyMusic;

    static Sound? OfSeason => Content.Get<Sound>(AudioClipHandler.BattlePassBgClip);

    public static void PlaySeason() => QZ_SoundManager.Instance.PlayBgMusic(OfSeason);

    public static void PlayLobby(Sound music)
    {
        sLobbyMusic = music;
        QZ_SoundManager.Instance.PlayBgMusic(music);
    }

    public static void EndLobby()
    {
        sLobbyMusic = null;
        QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eBgMusicSource);
    }

    /// <summary>Plays the music of the season pass, the lobby or the menus again, after a screen with other music or none.</summary>
    public static void Resume()
    {
        if (UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId)) PlaySeason();
        else if (sLobbyMusic != null) QZ_SoundManager.Instance.PlayBgMusic(sLobbyMusic);
        else QZ_SoundManager.Instance.PlayBgClip();
    }

    /// <summary>
    /// Called when a screen that may play the music of the season pass has closed. Replaces that music by that of the lobby or the menus, unless the pass
    /// itself is still open below. Does nothing if other music is playing.
    /// </summary>
    public static void EndSeason()
    {
        var source = QZ_SoundManager.Instance.GetAudioSorce();
        bool isSeasonPlaying = source.IsPlaying && source.Clip == OfSeason;
        if (isSeasonPlaying) Resume();
    }
}
