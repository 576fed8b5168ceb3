using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Lets gold coins fly to the currency display, whose number grows when they arrive.</summary>
public sealed class CoinFlight : Component
{
    const int kMaxCoins = 6;
    const float kMinFlightTime = 0.7f, kMaxFlightTime = 1.1f, kCoinInterval = 0.06f, kMaxArcWidth = 160, kPunchScale = 0.12f, kPunchTime = 0.15f;
    const string kGold = MatchRewards.kCoinKey;

    [Field] Image mCoin = null!;
    [Field] StoreHUDUI mPurse = null!;
    [Field] Node mPurseLook = null!;

    /// <summary>Reduces the number in the currency display by gold that is about to arrive there. The wallet contains it already.</summary>
    public void HoldBack(int expected) => mPurse.Expect(kGold, expected);

    public void ShowRewardCreditAnimation(Vector2 from, int amount) => Run(Send(from, amount));

    IEnumerator Send(Vector2 from, int amount)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        int coins = Math.Min(kMaxCoins, amount);
        for (int i = 0; i < coins; i++)
        {
            var coin = mCoin.Node.Copy();
            coin.Active = true;
            coin.WorldPosition = from;
            // The parts differ by 1 at most, and add up to the amount.
            int part = amount * (i + 1) / coins - amount * i / coins;
            var end = mPurse.GetHUDPositionFor(kGold);
            float arcWidth = App.Random.NextSingle() * kMaxArcWidth;
            float time = Util.GetRandomNumber(kMinFlightTime, kMaxFlightTime);
            Tween.Value(this, from: 0, to: 1, time, MoveCoin).With(Ease.InOutQuad).OnEnd(() => Land(coin, part));
            yield return Wait.Seconds(kCoinInterval);

            void MoveCoin(float share)
            {
                // A parabola that is 0 at both ends of the flight and arcWidth in the middle.
                float aside = arcWidth * 4 * share * (1 - share);
                coin.WorldPosition = Vector2.Lerp(from, end, share) + new Vector2(aside, 0);
            }
        }
    }

    void Land(Node coin, int part)
    {
        coin.Destroy();
        mPurse.Land(kGold, part);
        QZ_SoundManager.Instance.PlayAudioClip("Reward_Arrive");
        Tween.StopAll(mPurseLook, finish: true);
        mPurseLook.Punch(new(kPunchScale, kPunchScale), kPunchTime, swings: 1);
    }
}
