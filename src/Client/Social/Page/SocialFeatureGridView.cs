using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>A whole wall of what others have made about the game.</summary>
public sealed class SocialFeatureGridView : PoolableGridView
{
    const int kRow = 500;

    [Field] Label header = null!;
    [Field] int mColumns = 3;

    public void LoadData(string headerTxt, SocialFeatureData[] features)
    {
        header.Text = headerTxt;
        Init(mColumns, () => features, () => kRow, null, OnCellViewSelected);
    }

    static void OnCellViewSelected(PoolableGridCellView cell)
    {
        if (((SocialFeatureGridCellView)cell).GetSocialFeatureData() is { } page) SocialFeatureListView.Open(page);
    }
}
