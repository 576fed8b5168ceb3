/*
 * Shows one featured video in a pooled grid cell. SetData passes its arguments to the base class
 * first, then fills the labels and starts both pictures; ResetCell resets the pictures along with
 * the base state, so that a cell used again doesn't carry them over.
 */
using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Cell for a featured video, with its views and the subscribers of its channel.</summary>
public sealed class SocialFeatureGridCellView : PoolableGridCellView
{
    [Field] Label headingTxt = null!, subheadingTxt = null!, viewCntDetailTxt = null!;
    [Field] DownloablePicView socialThumbnail = null!, profilePic = null!;

    public SocialFeatureData? GetSocialFeatureData() => GetData() as SocialFeatureData;

    public override void SetData(int dataIndex, Data? data, SelectedGridCellDelegate? cellSelected, Func<PoolableGridCellView, bool>? setCellView)
    {
        base.SetData(dataIndex, data, cellSelected, setCellView);
        // Null or another kind of data ends here, so the labels and pictures stay untouched.
        if (data is not SocialFeatureData page) return;
        headingTxt.Text = Label.Escape(page.Heading);
        subheadingTxt.Text = page.GetSubcriberCountAsString();
        // Unlike on the card, the time comes before the views here.
        viewCntDetailTxt.Text = string.Join(" • ", new[] { page.GetTimeAsString(), page.GetViewCountAsString() }.Where(part => part != ""));
        socialThumbnail.Init(page.ThumbnailUrl, fileName: $"img_{page.videoId}_thumb");
        profilePic.Init(page.PicUrl, fileName: page.PicUrl);
    }

    public override void ResetCell()
    {
        base.ResetCell();
        socialThumbnail.Reset();
        profilePic.Reset();
    }
}
