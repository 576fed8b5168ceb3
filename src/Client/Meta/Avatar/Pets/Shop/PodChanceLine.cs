/*
 * Fills one row of a chance list: rarity key gives the name and colours, and the bar grows from
 * empty to the given chance.
 */
using System.Globalization;

namespace Client;

/// <summary>Shows the chance of one rarity as a bar.</summary>
public sealed class PodChanceLine : Component
{
    [Field] Panel mRarity = null!;
    [Field] Label mName = null!;
    [Field] Image mFill = null!;
    [Field] Label mPercentage = null!;

    public void Show(string rarity, float percent, float time)
    {
        mRarity.ShowRarity(rarity);
        mName.Text = ScriptLocalization.Get(rarity.ToUpperInvariant());
        mFill.Color = IconManager.Instance.GetRairtyColor(rarity);
        mFill.Fill = 0;
        // The bar takes a fraction, the label a percentage: 12.5 fills 0.125.
        mFill.FillTo(percent / 100, time);
        mPercentage.Text = string.Create(CultureInfo.InvariantCulture, $"{percent:0.00}%");
    }
}
