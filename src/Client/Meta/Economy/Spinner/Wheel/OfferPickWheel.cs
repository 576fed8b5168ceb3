using System.Collections;
using Api;
using Client;

namespace QZ_UIScreens;

/// <summary>Prize wheel for the contents of a crate.</summary>
public sealed class OfferPickWheel : TurningWheel
{
    /// <param name="quantity">Amount that is shown on all pieces with a currency.</param>
    public IEnumerator Spin(IReadOnlyList<IGameItemDetail> spinnerItems, string rewardId, int quantity, Action? onSpinEndEvent)
    {
        if (IsSpinning) yield break;
        var order = Util.Shuffle(spinnerItems);
        Generate(order.Count, (piece, i) =>
        {
            var reward = new Reward { ItemId = order[i].Id, Quantity = 1 };
            if (reward.IsCurrencyType()) reward.Quantity = quantity;
            piece.SetPiece(reward, order[i].Rarity);
        });
        int won = order.FindIndex(item => item.Id == rewardId);
        if (won >= 0) yield return TurnTo(won, onSpinEndEvent);
        else Safely.Call(onSpinEndEvent);
    }
}
