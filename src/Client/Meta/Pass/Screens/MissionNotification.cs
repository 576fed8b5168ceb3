using System.Collections;
using Client;
using QZ_MiniTasks;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>A note that slides in from above, fills its bar, and has its mission paid; then the next one.</summary>
public sealed class MissionNotification : Component
{
    const float kShown = -60, kHidden = 500, kSlide = 0.2f, kBefore = 0.5f, kFill = 0.5f, kReadingTime = 1.4f;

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

    /// <summary>One after the other: what is refused does not keep the rest from being paid, but without a line nothing can be.</summary>
    public IEnumerator Show(IReadOnlyList<IMission> missions)
    {
        foreach (var mission in missions)
        {
            SetMissionInfo(mission);
            Rect.Position = new(Rect.Position.X, kHidden);
            yield return Wait.Seconds(kBefore);
            QZ_SoundManager.Instance.PlayAudioClip("Hint_Slide");
            yield return Slide(kHidden, kShown);
            QZ_SoundManager.Instance.PlayAudioClip("Card_Fill");
            yield return Tween.Value(this, 0, 1, kFill, UpdateMissionProgress(mission));
            var claim = Game.BattlePassManager.ClaimBattlePassMissionReward(mission);
            yield return claim;
            if (claim.Result.IsPaid) ShowClaimed();
            else ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("CLAIM FAILED"));
            yield return Wait.Seconds(kReadingTime);
            trophyCollection.Active = false;
            yield return Slide(kShown, kHidden);
            if (!claim.Result.IsPaid && !Util.IsInternetReachable) yield break;
        }
    }

    Tween Slide(float from, float to) => Tween.Value(this, from, to, kSlide, y => Rect.Position = new(Rect.Position.X, y));

    void SetMissionInfo(IMission mission)
    {
        m_Bg.Style = mission.IsGolden ? "gold" : "cream";
        mStub.Sprite = Content.Get<Sprite>(mission.IsGolden ? "ticket_gold" : "ticket_free");
        MissionRowDetails.DownLoadMissionIconImage(m_missionIcon, mission.GetMissionData().icon);
        m_missionHeader.Text = MissionRowDetails.TitleOf(mission);
        m_rewardText.Text = $"{mission.rewards.Sum(reward => reward.Quantity)}";
        m_mutliperObj.Active = MissionRowDetails.Multiplier > 1;
        m_progressParent.Active = m_rewardParent.Active = true;
        m_claimed.Active = mCheck.Active = trophyCollection.Active = false;
        UpdateMissionProgress(mission)(0);
    }

    Action<float> UpdateMissionProgress(IMission mission) => share =>
    {
        m_progressBar.SetSilently(share);
        m_proressBarText.Text = $"{MathF.Round(share * mission.targetValue)}/{mission.targetValue}";
    };

    void ShowClaimed()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
        m_progressParent.Active = m_rewardParent.Active = false;
        m_claimed.Active = mCheck.Active = trophyCollection.Active = true;
        mCheck.Scale = new(2.2f);
        mCheck.ScaleTo(1, 1, 0.2f);
    }
}
