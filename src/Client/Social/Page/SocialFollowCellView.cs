/*
 * Shows one social network page as a banner that two figures carry in from the left. SetData fills
 * the content and must run before a tap can report a page; MarchIn then picks the figures and
 * starts the entrance. The movements are split over two nodes: the banner bobs endlessly, while
 * the marchers node takes the entrance and the lift under the pointer.
 */
using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Banner for one of the game's pages on social networks, carried by two figures.</summary>
public sealed class SocialFollowCellView : BaseCellView
{
    const float kStartX = -900, kMarchTime = 0.4f, kBobHeight = 6, kBobTime = 0.5f, kLiftHeight = 10, kLiftTime = 0.1f;

    [Field] GradientEffect bgGradient = null!;
    [Field] Label headingTxt = null!, subheadingTxt = null!, buttonTxt = null!;
    [Field] DownloablePicView socialThumbnail = null!;
    [Field] Image socialIcon = null!;
    [Field] Button cellButton = null!;

    /// <summary>Icons in the order of <see cref="SocialMediaShareSource"/>, whose first value is 1.</summary>
    [Field] List<Sprite> iconSpriteList = [];
    [Field] Node mMarchers = null!, mBanner = null!;

    /// <summary>Pairs of figures that can carry the banner. Each cell shows one pair, and neighbouring cells show different ones.</summary>
    [Field] List<Node> mPairs = [];

    SocialFollowData? socialFollowData;
    Action<SocialFollowData>? selected;

    protected override void OnCreated()
    {
        cellButton.Tapped += OnSelected;
        // Started once per cell, since the loop has no end; another start on each reuse would add
        // a second tween to the same node.
        mBanner.Rect!.SlideTo(x: null, mBanner.Rect!.Position.Y + kBobHeight, kBobTime).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);
    }

    /// <summary>
    /// Moves only the height, so the horizontal entrance can go on meanwhile.
    /// </summary>
    protected override void OnPointerEnter(Pointer p) => mMarchers.Rect!.SlideTo(x: null, kLiftHeight, kLiftTime);
    protected override void OnPointerExit(Pointer p) => mMarchers.Rect!.SlideTo(x: null, y: 0, kLiftTime);

    public void SetData(SocialFollowData page, Action<SocialFollowData> selected)
    {
        base.SetData(page);
        socialFollowData = page;
        this.selected = selected;
        headingTxt.Text = ScriptLocalization.Get(page.Heading);
        buttonTxt.Text = ScriptLocalization.Get(page.ButtonText);
        // A positive count replaces the subheading; otherwise the translated text is shown.
        subheadingTxt.Text = page.SubscriberCount > 0
            ? SocialFeatureData.CountAs(SocialFeatureData.SUB_NUM_FORMAT, page.SubscriberCount)
            : ScriptLocalization.Get(page.SubHeading);
        socialThumbnail.Init(page.ThumbnailUrl, $"img_{page.ShareSource}_follow");
        SetGradient(page.TopColor, page.BotttomColor);
        // The source must lie between 1 and the number of icons: source 3 takes index 2.
        socialIcon.Sprite = iconSpriteList[(int)page.ShareSource - 1];
    }

    public void MarchIn(int place, float delay)
    {
        // With 2 pairs, place 5 shows pair 1 and place 6 shows pair 0.
        for (int i = 0; i < mPairs.Count; i++) mPairs[i].Active = i == place % mPairs.Count;
        // A reused cell may still be moving, and its old tweens would compete with the new
        // entrance for the position.
        Tween.StopAll(mMarchers);
        mMarchers.Rect!.Position = new(kStartX, 0);
        mMarchers.Rect!.SlideTo(x: 0, y: null, kMarchTime).After(delay);
    }

    void SetGradient(string top, string bottom) =>
        bgGradient.Gradient = new() { Colors = [(0, Util.GetColorByCode(bottom)), (1, Util.GetColorByCode(top))] };

    void OnSelected()
    {
        if (socialFollowData != null) selected?.Invoke(socialFollowData);
    }
}
