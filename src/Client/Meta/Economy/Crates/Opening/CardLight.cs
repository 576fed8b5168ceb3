/*
 * Turns layers of rays without end and flares them up in a rarity's colour. Show is a coroutine
 * that can step through lower rarities before the real one; Hide shrinks the rays again. Layers
 * pair with alphas by index, and rarities with colours by their enum value.
 */
using System.Collections;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>The rays behind a card, whose colour shows the rarity before the card is turned over.</summary>
public sealed class CardLight : Component
{
    const float kLastRaysWhiteness = 0.65f;
    const float kGrowTime = 0.2f, kSuspenseTime = 0.35f, kColourTime = 0.16f, kTurnTime = 40;

    /// <summary>
    /// One alpha per layer, so a fourth image in mBursts would be out of range in Flare.
    /// </summary>
    static readonly float[] sAlphas = [0.4f, 0.65f, 1];

    [Field] List<Image> mBursts = [];
    [Field] List<Color> mColours = [];
    [Field] Particles mSparkles = null!;

    protected override void OnCreated()
    {
        for (int i = 0; i < mBursts.Count; i++)
        {
            float angle = i % 2 == 0 ? 360 : -360;
            mBursts[i].Node.TurnTo(angle, kTurnTime, wholeTurns: true).With(Ease.Linear).Loop(times: -1);
        }
    }

    /// <param name="isThrill">True to build up suspense before a high rarity.</param>
    public IEnumerator Show(ItemRarity rarity, bool isThrill)
    {
        if (isThrill)
        {
            // Rare itself skips this loop. Each lower rarity shows for 0.2 + 0.16 = 0.36 seconds.
            for (var lower = ItemRarity.Rare; lower < rarity; lower++)
            {
                Flare(lower);
                yield return Wait.Seconds(kGrowTime + kColourTime);
            }
            if (rarity >= ItemRarity.Legendary)
            {
                Hide();
                // Shrinking takes 0.2 of these 0.35 seconds, which leaves 0.15 without rays before
                // the final flare.
                yield return Wait.Seconds(kSuspenseTime);
            }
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
        {
            bool isLast = i == mBursts.Count - 1;
            var colour = Color.Mix(mColours[(int)rarity], Color.White, isLast ? kLastRaysWhiteness : 0);
            mBursts[i].Color = colour with { A = sAlphas[i] };
        }
        // Starting again from a fifth of full size makes each colour burst out anew.
        Node.Scale = new(0.2f);
        Node.ScaleTo(1, 1, kGrowTime).With(Ease.OutBack);
    }
}
