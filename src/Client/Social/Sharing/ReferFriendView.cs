/*
 * Fills its texts and step cards from the referral settings each time it is pushed, and draws
 * progress from the friend manager's referral count. While enabled, it listens for friend updates
 * so that the count stays current. A tap on a share button goes through the share view to
 * VLShareUtility, with a flag that holds back further taps until the callback arrives.
 */
using System.Globalization;
using Quorrels.UI.Screens;
using Tarsel.Analytics;

namespace Client;

/// <summary>Explains the reward for friends who join, and shares the player's referral link.</summary>
public sealed class ReferFriendView : PopUp
{
    const string kInviteType = "friend_invite";
    const float kFillTime = 0.6f;

    [Field] Node mCards = null!;
    [Field] Template mCard = null!;
    [Field] Particles mGems = null!;
    [Field] Slider m_slider = null!;
    [Field] Label m_referralCountTxt = null!;
    [Field] Label m_headerTxt = null!;
    [Field] Image m_headerIcon = null!;
    [Field] Label m_descText = null!;
    [Field] Button m_backBtn = null!;
    [Field] ShareView m_shareView = null!;
    [Field] List<SocialMediaShareSource> shareSources = [];

    bool showStore, mIsSharing;

    static ReferralRules Rules => MatchRules.Of<AccountRules>().Referral;

    /// <summary>Number of friends for whom the player gets a reward.</summary>
    static int maxRefferals => Rules.MostInTotal / Rules.Quantity;
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    /// <param name="showStore">True to replace the shop, which opens again when the player closes the screen.</param>
    public static void Open(bool showStore) =>
        UIManager.Instance.QueuePush(ScreenId.ReferFirendScreenId, new() { ["showStore"] = showStore }, shouldHideCurrentScreen: showStore);

    public override void OnSetup()
    {
        m_backBtn.Tapped += Hide;
        m_shareView.Init(shareSources, Share);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        // A missing or non-boolean entry counts as false, so closing then doesn't open the shop.
        showStore = data.TryGet("showStore", out bool value) && value;
        if (Settings.FriendReferralSetting is { } referral) Explain(referral);
        ShowCount();
    }

    public override void OnPop() => PopFinished();

    /// <summary>
    /// Paired with the removal in OnDisabled, so a disabled screen isn't called.
    /// </summary>
    protected override void OnEnabled() => GameActionManager.FriendActions.OnFriendsUpdated += OnFriendsUpdated;
    protected override void OnDisabled() => GameActionManager.FriendActions.OnFriendsUpdated -= OnFriendsUpdated;

    /// <summary>
    /// The list is ignored, since ShowCount reads the total from the friend manager.
    /// </summary>
    void OnFriendsUpdated(List<VLFriend>? friends) => ShowCount();

    void ShowCount()
    {
        int count = VLFriendManager.Instance.GetReferralCount();
        // The cast prevents integer division: 3 of 10 friends fill 0.3 of the slider instead of 0.
        m_slider.SlideTo((float)count / maxRefferals, kFillTime);
        m_referralCountTxt.Text = $"{ScriptLocalization.Get("My Referrals")} - <color=#FFE58A>{count}/{maxRefferals}</color>";
    }

    void Explain(ReferralSetting referral)
    {
        m_headerTxt.Text = ScriptLocalization.Get(referral.Header);
        // The icon and the particles show gems, so both are hidden for a reward of another kind.
        m_headerIcon.Node.Active = mGems.Node.Active = referral.RewardId == GameElementCurrencyType.Gem;
        // One style emphasises both texts: it begins before the quantity and ends after the item.
        string quantity = $"<color=#0E9C8A><size=58>{referral.RewardQuantity}";
        string item = QZ_UtilityClass.GetRewardDescription(referral.RewardId, referral.RewardQuantity) + "</size></color>";
        m_descText.Text = ScriptLocalization.Format("REFER_REWARD_INFO", quantity, item, maxRefferals);
        foreach (var (index, step) in (referral.DisplaySettings ?? []).Index())
        {
            var card = new BaseCardData
            {
                Icon = step.IconUrl,
                RowText = ScriptLocalization.Get(step.Header),
                SubText = referral.GetSubHeader(step.SubHeaderFormat),
            };
            // The index sets the card's number, arrow and delay: index 0 shows "#1" without an
            // arrow after 0.25 seconds, index 1 shows "#2" with one after 0.5.
            mCard.Make(mCards).Get<ReferStepCardView>()!.SetData(card, index);
        }
    }

    void Share(SocialMediaShareSource source)
    {
        // Without settings for this kind of invitation, the tap does nothing and the flag stays
        // clear.
        if (mIsSharing || Settings.GetInviteSetting(kInviteType) is not { } invite) return;
        mIsSharing = true;
        // The result is ignored: a failed attempt also clears the flag, so the player can try
        // again, and is logged as a click too.
        VLShareUtility.ShareReferral(invite, source, _ =>
        {
            mIsSharing = false;
            QZGameAnalyticsDataHandler.LogUIInteractionEvent($"{source}_Click", "Refer_Friend", "Share", "Refer_Friend");
        });
    }

    void Hide()
    {
        UIManager.Instance.CloseScreen(id);
        if (showStore) OfferShopScreen.Open(ShopStreet.kResource);
    }
}
