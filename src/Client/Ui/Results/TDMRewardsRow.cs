using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>What was paid for one thing, as a pile of discs that drops onto the stage.</summary>
public sealed class TDMRewardsRow : Component
{
    const int kFewest = 2, kMost = 16;
    const float kPitch = 21, kBetween = 0.035f, kFall = 320, kFallTime = 0.16f, kLean = 4;

    [Field] Label txtReward = null!;
    [Field] Label txtRewardValue = null!;
    [Field] Image imgRewardIcon = null!;

    readonly List<Node> m_rewardChildList = [];
    int mValue, mDiscs;

    /// <summary>The upper end of the pile, where coins leave it.</summary>
    public Vector2 Top => (m_rewardChildList.LastOrDefault() ?? Node).WorldPosition;

    public void SetRow(string key, int keyValues, Sprite? disc, int worthOfDisc)
    {
        txtReward.Text = key;
        txtRewardValue.Text = "";
        (mValue, mDiscs) = (keyValues, Math.Clamp(keyValues / worthOfDisc, kFewest, kMost));
        imgRewardIcon.Sprite = disc;
    }

    /// <summary>The discs drop one after the other, and the number counts along.</summary>
    public IEnumerator Drop()
    {
        for (int i = 0; i < mDiscs; i++)
        {
            var disc = imgRewardIcon.Node.Copy();
            m_rewardChildList.Add(disc);
            disc.Active = true;
            var place = disc.Rect!;
            var foot = place.Position + new Vector2(Util.GetRandomNumber(-kLean, kLean), i * kPitch);
            place.Position = foot + new Vector2(0, kFall);
            place.SlideTo(null, foot.Y, kFallTime).With(Ease.InQuad);
            txtRewardValue.Node.Index = int.MaxValue;
            txtRewardValue.Rect.Position = txtRewardValue.Rect.Position with { Y = imgRewardIcon.Rect.Position.Y + 62 + i * kPitch };
            txtRewardValue.Text = $"+{mValue * (i + 1) / mDiscs}";
            if (i % 2 == 0) QZ_SoundManager.Instance.PlayAudioClip("Coin_Drop");
            yield return Wait.Seconds(kBetween);
        }
        Stress();
    }

    /// <summary>The same has been paid once more.</summary>
    public void Double()
    {
        mValue *= 2;
        txtRewardValue.Text = $"+{mValue}";
        Stress();
    }

    void Stress() => txtRewardValue.Node.Punch(new(0.25f, 0.25f), 0.3f, 2);
}
