/*
 * Feeds an array of featured videos to the pooled grid and opens the page of a tapped cell through
 * SocialFeatureListView.Open. The cells must be SocialFeatureGridCellView, since the tap handler
 * casts to it without a check.
 */
using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Grid of featured videos.</summary>
public sealed class SocialFeatureGridView : PoolableGridView
{
    const int kRowHeight = 500;

    [Field] Label header = null!;
    [Field] int mColumns = 3;

    public void LoadData(string headerTxt, SocialFeatureData[] features)
    {
        header.Text = headerTxt;
        Init(mColumns, () => features, () => kRowHeight, setCellViewFunc: null, OnCellViewSelected);
    }

    static void OnCellViewSelected(PoolableGridCellView cell)
    {
        if (((SocialFeatureGridCellView)cell).GetSocialFeatureData() is { } page) SocialFeatureListView.Open(page);
    }
}
