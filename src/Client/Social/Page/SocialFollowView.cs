/*
 * Lists the follow banners and handles the like, share and rate buttons. Enabling the view takes
 * the pages from SocialPageManager and schedules Fill, which sets the padding before the list asks
 * this object for its cells. A tapped banner opens its page.
 */
using Client;
using QZ_MiniTasks;
using Tarsel.Core;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>List of banners for the game's pages on social networks.</summary>
public sealed class SocialFollowView : Component, IListSource
{
    const float kCardWidth = 500, kNarrowWindowCardWidth = 650, kNarrowAspect = 1.51f, kMarchInterval = 0.08f;

    [Field] Label header = null!;
    [Field] Button likeBtn = null!, shareBtn = null!, rateBtn = null!;
    [Field] ScrollList scrollView = null!;
    [Field] Template mCard = null!;

    List<SocialFollowData> data = [];

    /// <summary>
    /// A 1920 by 1080 window has an aspect of 1.78 and gets cards of 500; at 1024 by 768 it is
    /// 1.33, so they get 650.
    /// </summary>
    static float CardWidth => Screen.Size.X / Screen.Size.Y >= kNarrowAspect ? kCardWidth : kNarrowWindowCardWidth;

    protected override void OnCreated()
    {
        likeBtn.Tapped += OnLikeBtnTap;
        shareBtn.Tapped += OnShareBtnTap;
        rateBtn.Tapped += OnRateBtnTap;
    }

    protected override void OnEnabled()
    {
        header.Text = ScriptLocalization.Get("Follow us");
        data = SocialPageManager.GetInstance().FollowPages;
        // Without an address there is nothing to open, so the button is hidden.
        likeBtn.Node.Active = SocialPageManager.GetInstance().LikeUrl != "";
        // Not at once, since the list may not have its final size yet.
        Schedule(Fill, after: 0);
    }

    public int GetNumberOfCells(ScrollList list) => data.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => CardWidth;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (SocialFollowCellView)list.GetCell(mCard);
        card.Node.Name = $"[Row] {data[dataIndex].ShareSource}";
        card.SetData(data[dataIndex], OnCellViewSelected);
        // Banners enter in turn: index 3 starts after 0.24 seconds.
        card.MarchIn(dataIndex, delay: dataIndex * kMarchInterval);
        return card;
    }

    /// <summary>Fills the list, and centres it if there are few banners.</summary>
    void Fill()
    {
        // Half the free width goes to the left: a view of 1920 with 2 cards of 500 leaves 920, so
        // the padding is 460. With 5 cards the result would be negative, and Math.Max keeps it at
        // 0.
        float side = Math.Max(0, (scrollView.ViewSize - CardWidth * data.Count) / 2);
        scrollView.Padding = scrollView.Padding with { Left = side };
        // The first fill attaches the source; later ones must reload explicitly, as the source is
        // already set, and return to the start.
        if (scrollView.Source == null) scrollView.Source = this;
        else scrollView.Reload(factor: 0);
    }

    static void OnCellViewSelected(SocialFollowData page)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        DeeplinkManager.Open(page.PageUrl);
    }

    static void OnLikeBtnTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        DeeplinkManager.Open(SocialPageManager.GetInstance().LikeUrl);
    }

    static void OnShareBtnTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        VLShareUtility.ShareDefaultInvite();
    }

    void OnRateBtnTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        // The flow runs over time, so it is started with Run; its callback shows the reason as a
        // notice.
        Run(TarselRateUsUtils.RequestReviewFlow((_, reason) => QZPopUpManager.Instance?.ShowNotice(reason)));
    }
}
