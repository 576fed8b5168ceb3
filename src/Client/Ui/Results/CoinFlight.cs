using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Gold flies from its pile into the purse, which fills as it lands.</summary>
public sealed class CoinFlight : Component
{
    const int kCoins = 6;
    const float kShortest = 0.7f, kLongest = 1.1f, kBetween = 0.06f, kArc = 160, kSwell = 0.12f;
    const string kGold = MatchRewards.kCoinKey;

    [Field] Image mCoin = null!;
    [Field] StoreHUDUI mPurse = null!;
    [Field] Node mPurseLook = null!;

    /// <summary>The wallet has all of it already: the purse begins without.</summary>
    public void Begin(int expected) => mPurse.Expect(kGold, expected);

    public void ShowRewardCreditAnimation(Vector2 from, int amount) => Run(Send(from, amount));

    IEnumerator Send(Vector2 from, int amount)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        int coins = Math.Min(kCoins, amount);
        for (int i = 0; i < coins; i++)
        {
            var coin = mCoin.Node.Copy();
            coin.Active = true;
            coin.WorldPosition = from;
            int part = amount * (i + 1) / coins - amount * i / coins;
            Vector2 end = mPurse.GetHUDPositionFor(kGold), side = new(App.Random.NextSingle() * kArc, 0);
            Tween.Value(this, 0, 1, Util.GetRandomNumber(kShortest, kLongest), share =>
                coin.WorldPosition = Vector2.Lerp(from, end, share) + side * 4 * share * (1 - share)).With(Ease.InOutQuad).OnEnd(() => Land(coin, part));
            yield return Wait.Seconds(kBetween);
        }
    }

    void Land(Node coin, int part)
    {
        coin.Destroy();
        mPurse.Land(kGold, part);
        QZ_SoundManager.Instance.PlayAudioClip("Reward_Arrive");
        Tween.StopAll(mPurseLook, finish: true);
        mPurseLook.Punch(new(kSwell, kSwell), 0.15f, 1);
    }
}
