using System.Collections;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>The burst behind a card, which gives its rarity away before its face is seen.</summary>
public sealed class CardLight : Component
{
    const float kGrow = 0.2f, kStillness = 0.35f, kEachColour = 0.16f, kTurn = 40;

    static readonly float[] sStrengths = [0.4f, 0.65f, 1];

    [Field] List<Image> mBursts = [];
    [Field] List<Color> mColours = [];
    [Field] Particles mSparkles = null!;

    protected override void OnCreated()
    {
        for (int i = 0; i < mBursts.Count; i++) mBursts[i].Node.TurnTo(i % 2 == 0 ? 360 : -360, kTurn, wholeTurns: true).With(Ease.Linear).Loop(-1);
    }

    /// <param name="isThrill">A rare hero keeps the player guessing for a moment.</param>
    public IEnumerator Show(ItemRarity rarity, bool isThrill)
    {
        for (var lower = ItemRarity.Rare; isThrill && lower < rarity; lower++)
        {
            Flare(lower);
            yield return Wait.Seconds(kGrow + kEachColour);
        }
        if (isThrill && rarity >= ItemRarity.Legendary)
        {
            Hide();
            yield return Wait.Seconds(kStillness);
        }
        Flare(rarity);
        mSparkles.Node.Active = isThrill && rarity >= ItemRarity.Rare;
        yield return Wait.Seconds(kGrow);
    }

    public void Hide()
    {
        Node.ScaleTo(0, 0, kGrow);
        mSparkles.Node.Active = false;
    }

    void Flare(ItemRarity rarity)
    {
        for (int i = 0; i < mBursts.Count; i++)
            mBursts[i].Color = Color.Mix(mColours[(int)rarity], Color.White, i == mBursts.Count - 1 ? 0.65f : 0) with { A = sStrengths[i] };
        Node.Scale = new(0.2f);
        Node.ScaleTo(1, 1, kGrow).With(Ease.OutBack);
    }
}
