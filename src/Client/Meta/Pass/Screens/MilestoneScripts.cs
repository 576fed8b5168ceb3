using System.Collections;
using Client;
using QZ_MiniTasks;
using Tarsel.Utils;

namespace Quorrels.UI.Screens;

/// <summary>A small cinema for the season's film: the game's own pictures of the milestones, or a page on the web.</summary>
public sealed class MilestoneScripts : PopUp
{
    const string kUrl = "url", kOwnFilm = "pass";
    const float kGrown = 1.3f, kPicture = 2.4f, kFade = 0.25f;

    [Field] Button playBtn = null!;
    [Field] Button closeBtn = null!;
    [Field] Node videoParent = null!;
    [Field] float animeTime = 0.25f;
    [Field] Image mPicture = null!;
    [Field] Node mCaption = null!;
    [Field] Label mCaptionText = null!;

    string m_url = "";
    bool mIsPlaying, mIsClosing, mIsSilenced;

    /// <summary>Over when the player has seen enough. Without an address there is nothing to see.</summary>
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
        m_url = data.TryGet(kUrl, out string? url) ? url ?? "" : "";
        videoParent.Scale = new(1);
        if (m_url.Length == 0) OnCloseTap();
        else if (Pictures() is [var first, ..]) mPicture.Sprite = first.Picture;
    }

    public override void OnPop() => PopFinished();

    void OnPlayBtnTap()
    {
        if (mIsPlaying || mIsClosing) return;
        mIsPlaying = true;
        playBtn.Node.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        Run(Play());
    }

    IEnumerator Play()
    {
        yield return videoParent.ScaleTo(kGrown, kGrown, animeTime);
        if (m_url == kOwnFilm) yield return ShowPictures();
        else
        {
            mIsSilenced = true;
            QZ_SoundManager.Instance.StopAllAudio();
            TarselNativeAlertUtils.ShowWebView(m_url);
        }
        OnCloseTap();
    }

    /// <summary>One milestone after the other, with the best that it gives.</summary>
    IEnumerator ShowPictures()
    {
        foreach (var (picture, words) in Pictures())
        {
            mPicture.Sprite = picture;
            mPicture.Alpha = 0;
            mPicture.FadeTo(1, kFade);
            mCaptionText.Text = words;
            mCaption.Active = true;
            mCaption.Punch(new(0.15f, 0.15f), 0.3f, 3);
            QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
            yield return Wait.Seconds(kPicture);
        }
    }

    static List<(Sprite Picture, string Words)> Pictures()
    {
        if (GameManager.GetInstance().BattlePassManager.Current is not { } pass) return [];
        var pictures = new List<(Sprite, string)>();
        foreach (var level in pass.Levels.Where(level => level.Milestone))
            if (Content.Get<Sprite>($"{level.MilestoneUrl}_{level.Level}") is { } picture)
                pictures.Add((picture, Words(pass, level.Level)));
        return pictures;
    }

    static string Words(BattlePass pass, int level)
    {
        var prize = pass.GetRewardDetails(level, BattlePassTierType.GOLDEN)?.LevelReward.ToReward();
        return ScriptLocalization.Format("LEVEL {0}: {1}", level, prize is null ? "" : RewardLook.NameOf(prize).ToUpperInvariant());
    }

    void OnCloseTap()
    {
        if (mIsClosing) return;
        mIsClosing = true;
        if (mIsSilenced) MenuMusic.Resume();
        videoParent.ScaleTo(0, 0, animeTime).OnEnd(() => UIManager.Instance.CloseScreenById(id.name));
    }
}
