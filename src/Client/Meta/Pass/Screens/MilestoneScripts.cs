/*
 * Plays the season's video in a popup that is opened with an address. OnPush stores the address
 * and shows the first slide as a still. The play button then starts Play, which enlarges the frame
 * and either runs through the milestone slides or hands the address to the browser. Both ways, as
 * well as the close button, end in OnCloseTap, which shrinks the frame before the screen is
 * removed. The flags keep playing and closing from starting twice.
 */
using System.Collections;
using Client;
using QZ_MiniTasks;
using Tarsel.Utils;

namespace Quorrels.UI.Screens;

/// <summary>Shows the video of the season: a slide show of the milestones, or a page on the web.</summary>
public sealed class MilestoneScripts : PopUp
{
    const string kUrl = "url";

    /// <summary>Value of the address that stands for the slide show.</summary>
    const string kSlideShow = "pass";
    /// <summary>
    /// The fade runs within the slide time, not on top of it, so ten slides take 10 x 2.4 = 24
    /// seconds.
    /// </summary>
    const float kPlayingScale = 1.3f, kSlideTime = 2.4f, kFadeTime = 0.25f;

    [Field] Button playBtn = null!;
    [Field] Button closeBtn = null!;
    [Field] Node videoParent = null!;
    [Field] float animeTime = 0.25f;
    [Field] Image mPicture = null!;
    [Field] Node mCaption = null!;
    [Field] Label mCaptionText = null!;

    string m_url = "";
    bool mIsPlaying, mIsClosing, mIsSilenced;

    /// <summary>Opens the popup, and waits until it is closed. Does nothing without an address.</summary>
    public static Task Open(string url) =>
        string.IsNullOrEmpty(url) ? Task.CompletedTask : UIManager.Instance.Show(ScreenId.MilestonePopupId, new() { [kUrl] = url });

    public override void OnSetup()
    {
        closeBtn.Tapped += OnCloseTap;
        playBtn.Tapped += OnPlayBtnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet(kUrl, out string? url);
        m_url = url ?? "";
        videoParent.Scale = new(1);
        // Without an address there is nothing to play, so the popup closes itself. If there are no
        // slides, the picture keeps the sprite it has.
        if (m_url.Length == 0) OnCloseTap();
        else if (GetSlides() is [var first, ..]) mPicture.Sprite = first.Image;
    }

    public override void OnPop() => PopFinished();

    void OnPlayBtnTap()
    {
        // A tap while the frame is shrinking must not start the video, since the popup is about to
        // go.
        if (mIsPlaying || mIsClosing) return;
        mIsPlaying = true;
        playBtn.Node.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        Run(Play());
    }

    IEnumerator Play()
    {
        yield return videoParent.ScaleTo(kPlayingScale, kPlayingScale, animeTime);
        if (m_url == kSlideShow) yield return ShowSlides();
        else
        {
            // The page opens in the player's browser. The popup then closes at once, and the music begins anew.
            mIsSilenced = true;
            // This stops the menu music too, which is why the flag set above makes OnCloseTap
            // resume it.
            QZ_SoundManager.Instance.StopAllAudio();
            TarselNativeAlertUtils.ShowWebView(m_url);
        }
        OnCloseTap();
    }

    /// <summary>Shows an image of each milestone, with its golden reward.</summary>
    IEnumerator ShowSlides()
    {
        foreach (var (image, caption) in GetSlides())
        {
            mPicture.Sprite = image;
            mPicture.Alpha = 0;
            mPicture.FadeTo(1, kFadeTime);
            mCaptionText.Text = caption;
            mCaption.Active = true;
            mCaption.Punch(new(0.15f, 0.15f), time: 0.3f, swings: 3);
            QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
            yield return Wait.Seconds(kSlideTime);
        }
    }

    /// <summary>
    /// Without a current pass the list is empty, and a milestone whose image isn't found is left
    /// out, so the slide show can be shorter than the number of milestones.
    /// </summary>
    static List<(Sprite Image, string Caption)> GetSlides()
    {
        if (GameManager.GetInstance().BattlePassManager.Current is not { } pass) return [];
        var images = new List<(Sprite, string)>();
        foreach (var level in pass.Levels.Where(level => level.Milestone))
            if (Content.Get<Sprite>($"{level.MilestoneUrl}_{level.Level}") is { } image)
                images.Add((image, Caption(pass, level.Level)));
        return images;
    }

    /// <summary>
    /// If the level has no golden reward, the name is passed as empty text and only the level is
    /// announced.
    /// </summary>
    static string Caption(BattlePass pass, int level)
    {
        var prize = pass.GetRewardDetails(level, BattlePassTierType.GOLDEN)?.LevelReward.ToReward();
        return ScriptLocalization.Format("LEVEL {0}: {1}", level, prize is null ? "" : RewardLook.NameOf(prize).ToUpperInvariant());
    }

    /// <summary>
    /// Runs when the close button is tapped and again when Play ends, so only the first call may
    /// act. The screen is closed once the frame has shrunk, or the animation would be cut off.
    /// </summary>
    void OnCloseTap()
    {
        if (mIsClosing) return;
        mIsClosing = true;
        if (mIsSilenced) MenuMusic.Resume();
        videoParent.ScaleTo(0, 0, animeTime).OnEnd(() => UIManager.Instance.CloseScreenById(id.name));
    }
}
