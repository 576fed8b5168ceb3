using System.Collections;
using Api;
using QZ_MiniTasks;

namespace Client;

/// <summary>What was bought jumps off its stall and flies into the purse, which fills as it lands.</summary>
public sealed class WalletFlight : Component
{
    const int kPieces = 7;
    const float kBurst = 130, kBurstTime = 0.25f, kFlyTime = 0.55f, kBetween = 0.05f;

    [Field] Image mPiece = null!;
    [Field] StoreHUDUI mPurse = null!;

    static WalletFlight? sOpen;

    protected override void OnEnabled() => sOpen = this;

    /// <summary>Takes gold and gems; what is more than that wants to be looked at card by card.</summary>
    internal static ShopCounter.ShowGoods? From(Node stall)
    {
        var from = stall.WorldPosition;
        return sOpen.IsAlive() ? rewards => sOpen.IsAlive() && sOpen.Take(rewards, from) : null;
    }

    /// <summary>Gold and gems fly from there; false for anything else.</summary>
    internal static bool Show(IReadOnlyList<Reward> rewards, Vector2 from) => sOpen.IsAlive() && sOpen.Take(rewards, from);

    bool Take(IReadOnlyList<Reward> rewards, Vector2 from)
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
        for (int i = 0; i < kPieces; i++)
        {
            var piece = mPiece.Node.Copy();
            piece.Active = true;
            piece.Get<Image>()!.Sprite = Content.Get<Sprite>(reward.ItemId);
            piece.WorldPosition = from;
            float angle = MathF.Tau * i / kPieces;
            piece.FlyTo(from.X + kBurst * MathF.Cos(angle), from.Y + kBurst * MathF.Sin(angle), kBurstTime);
            pieces.Add(piece);
        }
        yield return Wait.Seconds(kBurstTime);
        foreach (var piece in pieces)
        {
            piece.FlyTo(end.X, end.Y, kFlyTime).With(Ease.InQuad).OnEnd(() => piece.Destroy());
            yield return Wait.Seconds(kBetween);
        }
        yield return Wait.Seconds(kFlyTime - kBetween);
        QZ_SoundManager.Instance.PlayAudioClip("Reward_Arrive");
        mPurse.Land(reward.ItemId, reward.Quantity);
    }
}
