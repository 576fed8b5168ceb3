using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Invites to the season's film, as a step of the pass's lesson; it goes when the film has been seen, or there is none.</summary>
public sealed class VideoPlayScript : Component
{
    const float kGrown = 1.3f, kLooksEvery = 0.3f;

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
        Schedule(GetUrl, kLooksEvery, kLooksEvery);
    }

    /// <summary>Whoever clicks beside it has other plans.</summary>
    protected override void OnFrame()
    {
        if (mIsPlaying || !Pointer.Main.WentDown || videoParent is not { Active: true, Rect: { } sign }) return;
        if (!sign.Box.Contains(Pointer.Main.Position)) OnCloseTap();
    }

    /// <summary>As soon as the lesson asks for it.</summary>
    void GetUrl()
    {
        if (mIsPlaying || videoParent.Active == tutorialObj.IsDue) return;
        m_url = GameManager.GetInstance().BattlePassManager.Current?.GetBattlePassLevels().PromoData.WebActivationURL ?? "";
        videoParent.Scale = new(1);
        if (m_url.Length > 0) videoParent.Active = tutorialObj.IsDue;
        else tutorialObj.SkipStep();
    }

    void OnPlayBtnTap()
    {
        if (mIsPlaying) return;
        mIsPlaying = true;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        videoParent.ScaleTo(kGrown, kGrown, animeTime).OnEnd(() => Play().Forget());
    }

    async Task Play()
    {
        await MilestoneScripts.Open(m_url).For(this);
        videoParent.ScaleTo(0, 0, animeTime).OnEnd(OnCloseTap);
    }

    void OnCloseTap()
    {
        mIsPlaying = videoParent.Active = false;
        tutorialObj.SkipStep();
    }
}
