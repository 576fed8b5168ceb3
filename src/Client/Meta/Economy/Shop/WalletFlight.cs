using System.Collections;
using Api;
using QZ_MiniTasks;

namespace Client;

/// <summary>Lets received gold and gems fly into the currency display, which adds them when they land.</summary>
public sealed class WalletFlight : Component
{
    const int kIconCount = 7;
    const float kBurstRadius = 130, kBurstTime = 0.25f, kFlyTime = 0.55f, kFlyInterval = 0.05f;

    [Field] Image mPiece = null!;
    [Field] StoreHUDUI mPurse = null!;

    static WalletFlight? sOpen;

    protected override void OnEnabled() => sOpen = this;

    /// <summary>Returns a function that lets bought gold and gems fly from an offer's node to the currency display. Null if there is no display.</summary>
    internal static ShopCounter.ShowGoods? From(Node stall)
    {
        var from = stall.WorldPosition;
        if (!sOpen.IsAlive()) return null;
        return rewards => Show(rewards, from);
    }

    /// <summary>
    /// Lets gold and gems fly from a position to the currency display. Returns false if there are other rewards, too, or no display is open: then nothing
    /// flies.
    /// </summary>
    internal static bool Show(IReadOnlyList<Reward> rewards, Vector2 from) => sOpen.IsAlive() && sOpen.TryFly(rewards, from);

    bool TryFly(IReadOnlyList<Reward> rewards, Vector2 from)
    {
        if (!rewards.All(reward => reward.ItemId is GameElementCurrencyType.Gold or GameElementCurrencyType.Gem)) return false;
        foreach (var reward in rewards) Run(Fly(reward, from));
        return true;
    }

    IEnumerator Fly(Reward reward, Vector2 from)
    {
        QZ_SoundManager.Instance.PlayAudioClip("Token_Burst");
        mPurse.Expect(reward.ItemId, reward.Quantity);
        var end = mPurse.GetHUDPositionFor(reward.ItemId);
        var pieces = new List<Node>();
        for (int i = 0; i < kIconCount; i++)
        {
            var piece = mPiece.Node.Copy();
            piece.Active = true;
            piece.Get<Image>()!.Sprite = Content.Get<Sprite>(reward.ItemId);
            piece.WorldPosition = from;
            float angle = MathF.Tau * i / kIconCount;
            piece.FlyTo(from.X + kBurstRadius * MathF.Cos(angle), from.Y + kBurstRadius * MathF.Sin(angle), kBurstTime);
            pieces.Add(piece);
        }
        yield return Wait.Seconds(kBurstTime);
        foreach (var piece in pieces)
        {
            piece.FlyTo(end.X, end.Y, kFlyTime).With(Ease.InQuad).OnEnd(() => piece.Destroy());
            yield return Wait.Seconds(kFlyInterval);
        }
        // The last icon has been flying for one interval.
        yield return Wait.Seconds(kFlyTime - kFlyInterval);
        QZ_SoundManager.Instance.PlayAudioClip("Reward_Arrive");
        mPurse.Land(reward.ItemId, reward.Quantity);
    }
}
