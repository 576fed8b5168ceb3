/*
 * Fills a card with a featured page and reports taps to the callback given with it. The list
 * reuses cards, so SetData replaces the page, callback, style and angle each time, while the tap
 * handler is attached once and reads the current fields.
 */
using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Card for a featured video or image about the game.</summary>
public sealed class SocialFeatureCellView : BaseCellView
{
    const float kStartScale = 1.2f, kScaleTime = 0.15f, kCardInterval = 0.06f;

    [Field] Label headingTxt = null!, subheadingTxt = null!;
    [Field] DownloablePicView socialThumbnail = null!, profilePic = null!;
    [Field] Button cellButton = null!;

    /// <summary>Button styles that the cards use in turn.</summary>
    [Field] List<string> mStyles = [];
    /// <summary>Angles that the cards use in turn.</summary>
    [Field] List<float> mAngles = [];

    SocialFeatureData? socialFeatureData;
    Action<SocialFeatureData>? selected;

    protected override void OnCreated() => cellButton.Tapped += OnSelected;

    public void SetData(SocialFeatureData page, int place, Action<SocialFeatureData> selected)
    {
        base.SetData(page);
        socialFeatureData = page;
        this.selected = selected;
        headingTxt.Text = Label.Escape(page.Heading);
        // Empty parts are dropped, so the bullet appears only between two texts.
        subheadingTxt.Text = string.Join(" • ", new[] { page.GetViewCountAsString(), page.GetTimeAsString() }.Where(part => part != ""));
        socialThumbnail.Init(page.ThumbnailUrl, fileName: $"img_{page.videoId}_thumb");
        profilePic.Init(page.PicUrl, fileName: page.PicUrl);
        // The place wraps around the list: with 3 styles, place 4 gets style 1. An empty list
        // leaves the button as it is.
        if (mStyles.Count > 0) cellButton.Style = mStyles[place % mStyles.Count];
        if (mAngles.Count > 0) cellButton.Node.Angle = mAngles[place % mAngles.Count];
        cellButton.Node.Scale = new(kStartScale);
        // Cards shrink to full size one after another: place 3 starts after 0.18 seconds.
        cellButton.Node.ScaleTo(1, 1, kScaleTime).After(place * kCardInterval);
    }

    void OnSelected()
    {
        if (socialFeatureData != null) selected?.Invoke(socialFeatureData);
    }
}
