using System.Collections;
using Client;
using QZ.Core;

namespace QZ_UIScreens;

/// <summary>The daily prize wheel. The winning piece is known before the wheel spins.</summary>
public sealed class PickerWheel : TurningWheel
{
    const int kTeaseOdds = 4;

    /// <summary>Shows the items in the given order.</summary>
    public void Show(IReadOnlyList<SpinnerItem> items) => Generate(items.Count, (piece, i) => piece.SetPiece(items[i].reward, items[i].Rarity));

    /// <summary>Shuffles the items and spins the wheel until it stops at the prize. Doesn't spin if none of the items is the prize.</summary>
    public IEnumerator Spin(IReadOnlyList<SpinnerItem> items, Action? onSpinEndEvent)
    {
        if (IsSpinning) yield break;
        var order = GenerateNewList(items);
        Show(order);
        int won = GetTargetPieceIndex(order);
        if (won >= 0) yield return TurnTo(won, onSpinEndEvent);
        else Safely.Call(onSpinEndEvent);
    }

    /// <summary>Shuffles the items. One time in four, a legendary item is placed right beside the prize, unless the prize itself is legendary.</summary>
    static List<SpinnerItem> GenerateNewList(IReadOnlyList<SpinnerItem> items)
    {
        var order = Util.Shuffle(items);
        int best = order.FindIndex(item => item.Rarity == Rarity.Legendary);
        int won = GetTargetPieceIndex(order);
        bool canTease = best >= 0 && won >= 0 && order[won].Rarity != Rarity.Legendary;
        bool wantsToTease = App.Random.Next(kTeaseOdds) == 0;
        if (!canTease || !wantsToTease) return order;
        int step = App.Random.Next(2) == 0 ? 1 : -1;
        int beside = (won + step + order.Count) % order.Count;
        ExChangeThePlace(best, beside, order);
        return order;
    }

    static int GetTargetPieceIndex(List<SpinnerItem> order) => order.FindIndex(item => item.IsActualReward);
    static void ExChangeThePlace(int a, int b, List<SpinnerItem> order) => (order[a], order[b]) = (order[b], order[a]);
}
