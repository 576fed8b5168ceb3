/*
 * Fills a list cell with one mission and, if its progress has changed, runs a coroutine that
 * counts the number and bar up to the current value, then stamps a finished mission.
 * GameEndMissionHolder supplies the old value and the turn.
 */
using System.Collections;
using QZ_MiniTasks;
using Quorrels.UI.Screens;
using VelMora.Core;

namespace Client;

/// <summary>Shows how far a mission has advanced since it was last shown. A finished one gets a stamp.</summary>
public sealed class MissionCard : Cell
{
    const float kFirstDelay = 0.5f, kCardInterval = 0.3f, kFillTime = 0.6f, kStampStartScale = 2.4f, kStampTime = 0.2f;

    [Field] Image mIcon = null!;
    [Field] Label mTitle = null!;
    [Field] Label mCount = null!;
    [Field] Slider mBar = null!;
    [Field] Label mReward = null!;
    [Field] Node mStamp = null!;
    [Field] Image? mPaper;

    Routine? mCounting;

    /// <param name="turn">Position among the visible cards, which are animated one after the other.</param>
    public void SetGameEndStateMissionInfo(IMission mission, int from, int turn)
    {
        MissionRowDetails.DownLoadMissionIconImage(mIcon, mission.GetMissionData().icon);
        mTitle.Text = MissionRowDetails.TitleOf(mission);
        mReward.Text = $"+{mission.rewards.Sum(reward => reward.Quantity) * MissionRowDetails.Multiplier}";
        // A mission that was already finished is stamped at once. With from 3 and target 5, the
        // stamp stays hidden until Count has filled the bar.
        mStamp.Active = from >= mission.targetValue;
        if (mPaper != null) mPaper.Sprite = MissionRowDetails.PaperOf(mission);
        // The card may still be counting for an earlier mission, whose next step would overwrite
        // the values set below.
        Stop(mCounting);
        Tween.StopAll(Node);
        ShowCount(from, mission.targetValue);
        if (from != mission.currentValue) mCounting = Run(Count(mission, from, turn));
    }

    IEnumerator Count(IMission mission, int from, int turn)
    {
        // Turn 0 starts after 0.5 seconds, turn 2 after 0.5 + 2 * 0.3 = 1.1 seconds.
        yield return Wait.Seconds(kFirstDelay + turn * kCardInterval);
        QZ_SoundManager.Instance.PlayAudioClip("Card_Fill");
        yield return Tween.Value(this, from, mission.currentValue, kFillTime, value => ShowCount(value, mission.targetValue));
        if (!mission.isCompleted) yield break;
        mStamp.Scale = new(kStampStartScale);
        mStamp.Active = true;
        yield return mStamp.ScaleTo(1, 1, kStampTime).With(Ease.InQuad);
        QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
    }

    void ShowCount(float value, int target)
    {
        // The tween passes fractions: 2.6 of 5 reads "3 / 5", while the bar stands at 0.52.
        mCount.Text = $"{MathF.Round(value)} / {target}";
        mBar.SetSilently(value / target);
    }
}
