using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Offers the video of the season, as a step of the season pass tutorial. Without a video, the step is skipped.</summary>
public sealed class VideoPlayScript : Component
{
    const float kPlayingScale = 1.3f, kCheckInterval = 0.3f;

    [Field] Button playBtn = null!;
    [Field] BattlePassTutorialObject tutorialObj = null!;
    [Field] Node videoParent = null!;
    [Field] float animeTime = 0.25f;

    string m_url = "";
    bool mIsPlaying;

    protected override void OnCreated()
    {
        playBtn.Tapped += OnPlayBtnTap;
        videoParent.Active = false;
        Schedule(GetUrl, kCheckInterval, kCheckInterval);
    }

    /// <summary>Closes the offer if the player clicks somewhere else.</summary>
    protected override void OnFrame()
    {
        if (mIsPlaying || !Pointer.Main.WentDown || videoParent is not { Active: true, Rect: { } rect }) return;
        if (!rect.Box.Contains(Pointer.Main.Position)) OnCloseTap();
    }

    /// <summary>Shows the offer while the tutorial is at this step, and hides it otherwise. Skips the step if there is no video.</summary>
    void GetUrl()
    {
        if (mIsPlaying) return;
        bool shouldBeShown = tutorialObj.IsDue;
        if (videoParent.Active == shouldBeShown) return;
        m_url = GameManager.GetInstance().BattlePassManager.Current?.GetBattlePassLevels().PromoData.WebActivationURL ?? "";
        if (m_url == "")
        {
            tutorialObj.SkipStep();
            return;
        }
        // After the last video, the offer has shrunk to nothing.
        videoParent.Scale = new(1);
        videoParent.Active = shouldBeShown;
    }

    void OnPlayBtnTap()
    {
        if (mIsPlaying) return;
        mIsPlaying = true;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        videoParent.ScaleTo(kPlayingScale, kPlayingScale, animeTime).OnEnd(() => Play().Forget());
    }

    async Task Play()
    {
        // Waits until the player closes the video.
        await MilestoneScripts.Open(m_url).For(this);
        videoParent.ScaleTo(0, 0, animeTime).OnEnd(OnCloseTap);
    }

    /// <summary>Hides the offer and completes the step, whether or not the player has watched the video.</summary>
    void OnCloseTap()
    {
        mIsPlaying = videoParent.Active = false;
        tutorialObj.SkipStep();
    }
}
