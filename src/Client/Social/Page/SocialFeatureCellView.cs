using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Something that a player has made about the game: a video or a picture.</summary>
public sealed class SocialFeatureCellView : BaseCellView
{
    const float kPressedOn = 1.2f, kPressTime = 0.15f, kEvery = 0.06f;

    [Field] Label headingTxt = null!, subheadingTxt = null!;
    [Field] DownloablePicView socialThumbnail = null!, profilePic = null!;
    [Field] Button cellButton = null!;

    /// <summary>Cards take turns in them.</summary>
    [Field] List<string> mStyles = [];
    [Field] List<float> mAngles = [];

    SocialFeatureData? socialFeatureData;
    Action<SocialFeatureData>? selected;

    protected override void OnCreated() => cellButton.Tapped += OnSelected;

    public void SetData(SocialFeatureData page, int place, Action<SocialFeatureData> selected)
    {
        base.SetData(page);
        (socialFeatureData, this.selected) = (page, selected);
        headingTxt.Text = Label.Escape(page.Heading);
        subheadingTxt.Text = string.Join(" • ", new[] { page.GetViewCountAsString(), page.GetTimeAsString() }.Where(part => part != ""));
        socialThumbnail.Init(page.ThumbnailUrl, $"img_{page.videoId}_thumb");
        profilePic.Init(page.PicUrl, page.PicUrl);
        if (mStyles.Count > 0) cellButton.Style = mStyles[place % mStyles.Count];
        if (mAngles.Count > 0) cellButton.Node.Angle = mAngles[place % mAngles.Count];
        cellButton.Node.Scale = new(kPressedOn);
        cellButton.Node.ScaleTo(1, 1, kPressTime).After(place * kEvery);
    }

    void OnSelected()
    {
        if (socialFeatureData != null) selected?.Invoke(socialFeatureData);
    }
}
