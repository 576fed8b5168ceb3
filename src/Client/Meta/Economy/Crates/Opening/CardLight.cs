using System.Collections;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>The rays behind a card, whose colour shows the rarity before the card is turned over.</summary>
public sealed class CardLight : Component
{
    const float kGrowTime = 0.2f, kSuspenseTime = 0.35f, kColourTime = 0.16f, kTurnTime = 40;

    static readonly float[] sAlphas = [0.4f, 0.65f, 1];

    [Field] List<Image> mBursts = [];
    [Field] List<Color> mColours = [];
    [Field] Particles mSparkles = null!;

    protected override void OnCreated()
    {
        for (int i = 0; i < mBursts.Count; i++) mBursts[i].Node.TurnTo(i % 2 == 0 ? 360 : -360, kTurnTime, wholeTurns: true).With(Ease.Linear).Loop(-1);
    }

    /// <param name="isThrill">True to build up suspense: the light goes through the lower rarities first.</param>
    public IEnumerator Show(ItemRarity rarity, bool isThrill)
    {
        for (var lower = ItemRarity.Rare; isThrill && lower < rarity; lower++)
        {
            Flare(lower);
            yield return Wait.Seconds(kGrowTime + kColourTime);
        }
        if (isThrill && rarity >= ItemRarity.Legendary)
        {
            Hide();
            yield return Wait.Seconds(kSuspenseTime);
        }
        Flare(rarity);
        mSparkles.Node.Active = isThrill && rarity >= ItemRarity.Rare;
        yield return Wait.Seconds(kGrowTime);
    }

    public void Hide()
    {
        Node.ScaleTo(0, 0, kGrowTime);
        mSparkles.Node.Active = false;
    }

    void Flare(ItemRarity rarity)
    {
        for (int i = 0; i < mBursts.Count; i++)
            mBursts[i].Color = Color.Mix(mColours[(int)rarity], Color.White, i == mBursts.Count - 1 ? 0.65f : 0) with { A = sAlphas[i] };
        Node.Scale = new(0.2f);
        Node.ScaleTo(1, 1, kGrowTime).With(Ease.OutBack);
    }
}
