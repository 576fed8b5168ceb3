/*
 * Fill writes the crate's rarities into rows that already exist, and Toggle animates the whole tag
 * without refilling it. The three lists run parallel, so one index must mean the same row in each.
 */
using Client;

namespace Quorrels.UI;

/// <summary>Lists the chance of each rarity in a crate, on a luggage tag beside the popup.</summary>
public sealed class DropChances : Component
{
    const int kRowPitch = 92, kTagHeight = 374, kRowGap = 14;
    const float kSwingTime = 0.25f, kSwingAngle = 24;

    [Field] List<Panel> mChances = [];
    [Field] List<Label> mRarities = [];
    [Field] List<Label> m_rarityPercentage = [];

    bool mIsShown;

    public void Fill(CustomCrateOfferData? crate)
    {
        var shares = crate?.ItemDistribution.ToArray() ?? [];
        // Up to four rows keep the pitch of 92 (4 * 92 = 368); five shrink to 374 / 5 = 74.8 to
        // fit the tag.
        float pitch = Math.Min(kRowPitch, kTagHeight / (float)Math.Max(1, shares.Length));
        for (int i = 0; i < mChances.Count; i++)
        {
            mChances[i].Node.Active = i < shares.Length;
            if (i >= shares.Length) continue;
            mChances[i].Rect.Position = new(0, -i * pitch);
            mChances[i].Rect.SizeDelta = new(mChances[i].Rect.SizeDelta.X, pitch - kRowGap);
            mChances[i].ShowRarity(shares[i].Key);
            mRarities[i].Text = ScriptLocalization.Get(shares[i].Key).ToUpperInvariant();
            // Shares are fractions: 0.125 becomes "12.5%".
            m_rarityPercentage[i].Text = $"{(decimal)shares[i].Value.Distribution * 100:0.##}%";
        }
    }

    /// <summary>Shows or hides the tag, which swings out from behind the popup.</summary>
    public void Toggle()
    {
        mIsShown = !mIsShown;
        float scale = mIsShown ? 1 : 0;
        Node.ScaleTo(scale, scale, kSwingTime).With(mIsShown ? Ease.OutBack : Ease.InQuad);
        // Set at once, so each opening starts tilted and settles over twice the scaling time.
        Node.Angle = mIsShown ? kSwingAngle : 0;
        if (mIsShown) Node.TurnTo(0, kSwingTime * 2).With(Ease.OutBack);
    }
}
