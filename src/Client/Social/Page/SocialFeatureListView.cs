using Client;
using QZ_MiniTasks;
using Tarsel.Core;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Horizontal list of featured videos or images.</summary>
public sealed class SocialFeatureListView : Component, IListSource
{
    const float kCardWidth = 460;

    [Field] Label mHeader = null!;
    [Field] ScrollList mScroller = null!;
    [Field] Template mCard = null!;

    /// <summary>A row of slots, each with a placeholder for a missing card.</summary>
    [Field] Node? mNothing;

    SocialFeatureData[] data = [];

    public void LoadData(string headerTxt, SocialFeatureData[] featurePages)
    {
        mHeader.Text = headerTxt;
        data = featurePages;
        ShowPlaceholders();
        // With new cards, the list goes back to the first one.
        if (mScroller.Source == null) mScroller.Source = this;
        else mScroller.Reload(factor: 0);
    }

    void ShowPlaceholders()
    {
        if (mNothing == null) return;
        var slots = mNothing.Children;
        for (int i = 0; i < slots.Length; i++)
        {
            // The slot itself stays active, so that the others don't move.
            var placeholder = slots[i].Children[0];
            placeholder.Active = i >= data.Length;
        }
    }

    public int GetNumberOfCells(ScrollList list) => data.Length;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCardWidth;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (SocialFeatureCellView)list.GetCell(mCard);
        card.Node.Name = $"[Row] {data[dataIndex].Heading}";
        card.SetData(data[dataIndex], dataIndex, Open);
        return card;
    }

    internal static void Open(SocialFeatureData page)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        DeeplinkManager.Open(page.PageUrl);
    }
}
