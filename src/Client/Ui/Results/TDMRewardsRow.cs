using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A reward of a match as a pile of discs.</summary>
public sealed class TDMRewardsRow : Component
{
    const int kMinDiscs = 2, kMaxDiscs = 16;
    const float kDiscHeight = 21, kDiscInterval = 0.035f, kFallHeight = 320, kFallTime = 0.16f, kMaxSideOffset = 4, kNumberOffset = 62;

    [Field] Label txtReward = null!;
    [Field] Label txtRewardValue = null!;
    [Field] Image imgRewardIcon = null!;

    readonly List<Node> m_rewardChildList = [];
    int mValue, mDiscs;

    /// <summary>World position of the top of the pile, where coins start to fly.</summary>
    public Vector2 Top => (m_rewardChildList.LastOrDefault() ?? Node).WorldPosition;

    /// <param name="key">Heading of the pile.</param>
    /// <param name="keyValues">Amount of the reward.</param>
    public void SetRow(string key, int keyValues, Sprite? disc, int worthOfDisc)
    {
        txtReward.Text = key;
        txtRewardValue.Text = "";
        mValue = keyValues;
        mDiscs = Math.Clamp(keyValues / worthOfDisc, kMinDiscs, kMaxDiscs);
        imgRewardIcon.Sprite = disc;
    }

    /// <summary>Drops the discs one after the other while the number counts up.</summary>
    public IEnumerator Drop()
    {
        for (int i = 0; i < mDiscs; i++)
        {
            var disc = imgRewardIcon.Node.Copy();
            m_rewardChildList.Add(disc);
            disc.Active = true;
            var rect = disc.Rect!;
            var end = rect.Position + new Vector2(Util.GetRandomNumber(-kMaxSideOffset, kMaxSideOffset), i * kDiscHeight);
            rect.Position = end + new Vector2(0, kFallHeight);
            rect.SlideTo(x: null, end.Y, kFallTime).With(Ease.InQuad);
            // The number stays in front of the discs.
            txtRewardValue.Node.Index = int.MaxValue;
            float numberY = imgRewardIcon.Rect.Position.Y + kNumberOffset + i * kDiscHeight;
            txtRewardValue.Rect.Position = txtRewardValue.Rect.Position with { Y = numberY };
            txtRewardValue.Text = $"+{mValue * (i + 1) / mDiscs}";
            if (i % 2 == 0) QZ_SoundManager.Instance.PlayAudioClip("Coin_Drop");
            yield return Wait.Seconds(kDiscInterval);
        }
        HighlightNumber();
    }

    /// <summary>Doubles the number. The pile stays as it is.</summary>
    public void Double()
    {
        mValue *= 2;
        txtRewardValue.Text = $"+{mValue}";
        HighlightNumber();
    }

    void HighlightNumber() => txtRewardValue.Node.Punch(new(0.25f, 0.25f), time: 0.3f, swings: 2);
}
