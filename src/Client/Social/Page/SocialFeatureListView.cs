using Client;
using QZ_MiniTasks;
using Tarsel.Core;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>A row of what others have made about the game.</summary>
public sealed class SocialFeatureListView : Component, IListSource
{
    const float kCard = 460;

    [Field] Label mHeader = null!;
    [Field] ScrollList mScroller = null!;
    [Field] Template mCard = null!;

    /// <summary>What goes on in the places that are free, one after the other.</summary>
    [Field] Node? mNothing;

    SocialFeatureData[] data = [];

    public void LoadData(string headerTxt, SocialFeatureData[] featurePages)
    {
        mHeader.Text = headerTxt;
        data = featurePages;
        ShowFreePlaces();
        if (mScroller.Source == null) mScroller.Source = this;
        else mScroller.Reload(0);
    }

    void ShowFreePlaces()
    {
        if (mNothing == null) return;
        var places = mNothing.Children;
        for (int i = 0; i < places.Length; i++) places[i].Children[0].Active = i >= data.Length;
    }

    public int GetNumberOfCells(ScrollList list) => data.Length;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCard;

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
