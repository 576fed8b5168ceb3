/*
 * Presents finished missions on a single card that is reused for each of them. Show is a coroutine
 * that its caller must run to the end: it fills in the card, slides it into view, fills the bar,
 * claims the reward and slides the card away again. The claim is made here, so showing a mission
 * also changes the player's progress.
 */
using System.Collections;
using Client;
using QZ_MiniTasks;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>A notification that slides in for each finished mission, fills its bar and claims the reward.</summary>
public sealed class MissionNotification : Component
{
    /// <summary>
    /// One mission takes 0.5 + 0.2 + 0.5 + 1.4 + 0.2 = 2.8 seconds, plus the time the claim needs.
    /// </summary>
    const float kShownY = -60, kHiddenY = 500, kSlideTime = 0.2f, kDelay = 0.5f, kFillTime = 0.5f, kReadingTime = 1.4f;

    [Field] Panel m_Bg = null!;
    [Field] Image m_missionIcon = null!;
    [Field] Label m_missionHeader = null!;
    [Field] Node m_progressParent = null!;
    [Field] Slider m_progressBar = null!;
    [Field] Label m_proressBarText = null!;
    [Field] Image mStub = null!;
    [Field] Node m_rewardParent = null!;
    [Field] Label m_rewardText = null!;
    [Field] Node m_mutliperObj = null!;
    [Field] Node m_claimed = null!;
    [Field] Node mCheck = null!;
    [Field] Node trophyCollection = null!;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Shows the missions one after the other, and claims the reward of each. Stops early only if the connection is lost.</summary>
    public IEnumerator Show(IReadOnlyList<IMission> missions)
    {
        foreach (var mission in missions)
        {
            SetMissionInfo(mission);
            // The card is put out of view before the delay, so the new mission isn't seen until it
            // slides in.
            Rect.Position = new(Rect.Position.X, kHiddenY);
            yield return Wait.Seconds(kDelay);
            QZ_SoundManager.Instance.PlayAudioClip("Hint_Slide");
            yield return Slide(kHiddenY, kShownY);
            QZ_SoundManager.Instance.PlayAudioClip("Card_Fill");
            yield return Tween.Value(this, 0, 1, kFillTime, share => UpdateMissionProgress(mission, share));
            var claim = Game.BattlePassManager.ClaimBattlePassMissionReward(mission);
            // The result can be read only after this wait, when the claim has finished.
            yield return claim;
            if (claim.Result.IsPaid) ShowClaimed();
            else ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("CLAIM FAILED"));
            yield return Wait.Seconds(kReadingTime);
            trophyCollection.Active = false;
            yield return Slide(kShownY, kHiddenY);
            // After a failed claim with a working connection, the next mission still gets its
            // turn. Offline, the remaining claims would fail too, so they are left unclaimed.
            if (!claim.Result.IsPaid && !Util.IsInternetReachable) yield break;
        }
    }

    Tween Slide(float from, float to) => Tween.Value(this, from, to, kSlideTime, y => Rect.Position = new(Rect.Position.X, y));

    void SetMissionInfo(IMission mission)
    {
        m_Bg.Style = mission.IsGolden ? "gold" : "cream";
        mStub.Sprite = Content.Get<Sprite>(mission.IsGolden ? "ticket_gold" : "ticket_free");
        MissionRowDetails.DownLoadMissionIconImage(m_missionIcon, mission.GetMissionData().icon);
        m_missionHeader.Text = MissionRowDetails.TitleOf(mission);
        m_rewardText.Text = $"{mission.rewards.Sum(reward => reward.Quantity)}";
        m_mutliperObj.Active = MissionRowDetails.Multiplier > 1;
        m_progressParent.Active = m_rewardParent.Active = true;
        // Undoes what ShowClaimed did for the previous mission, as the card is the same.
        m_claimed.Active = mCheck.Active = trophyCollection.Active = false;
        UpdateMissionProgress(mission, share: 0);
    }

    /// <summary>
    /// The bar runs from empty to full whatever the mission's current value is. The count is
    /// rounded to whole steps: for a target of 10, a share of 0.42 reads 4/10.
    /// </summary>
    void UpdateMissionProgress(IMission mission, float share)
    {
        m_progressBar.SetSilently(share);
        m_proressBarText.Text = $"{MathF.Round(share * mission.targetValue)}/{mission.targetValue}";
    }

    void ShowClaimed()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
        m_progressParent.Active = m_rewardParent.Active = false;
        m_claimed.Active = mCheck.Active = trophyCollection.Active = true;
        // The check mark starts at more than twice its size and shrinks into place, like a stamp.
        mCheck.Scale = new(2.2f);
        mCheck.ScaleTo(1, 1, time: 0.2f);
    }
}
