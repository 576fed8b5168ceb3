using System.Globalization;
using Api;
using QZ_MiniTasks;
using Quorrels.UI.Screens;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Row of the league screen: a division with its shield and its crate.</summary>
public sealed class TrophyRaodReward : BaseCellView
{
    const string m_cardKey = KnownItems.CrateKey, m_trophyImmunity = KnownItems.TrophyGuard;
    const float kHopHeight = 26, kHopTime = 0.35f, kHopInterval = 2;

    [Field] TrophyLeagueScript trophyLeague = null!;
    [Field] Panel mBoard = null!;
    [Field] Image mShield = null!;
    [Field] Color mLockedShield;
    [Field] Image mPile = null!;
    [Field] List<Sprite> mPiles = [];

    /// <summary>The lower end of the pile of boxes on which the divisions lie. Shown only below the lowest division.</summary>
    [Field] Node placeholder = null!;
    [Field] Label mStartPoints = null!;
    [Field] Skeleton mMe = null!;
    [Field] Node reward = null!;
    [Field] Node mLight = null!;
    [Field] Image m_CrateIcon = null!;
    [Field] Label m_CrateName = null!;
    [Field] Panel m_itemRarityTexture = null!;
    [Field] Label m_guranteedDesc = null!;
    [Field] Button m_claimBtn = null!;
    [Field] Button m_infoBtn = null!;
    [Field] Node mClaimed = null!;

    TrophyLeagueLevelDetails m_details = new();
    CrateData? m_crateInfo;
    Action? callback;
    Func<int> mGetLowestClaimable = () => -1;
    bool mIsClaiming;

    static GameManager Game => GameManager.GetInstance();

    // Despite its name, IsLeagueRewardClaimed is true while the crate can still be claimed.
    bool CanClaim => Game.TrophyLeagueManager.IsLeagueRewardClaimed(m_details.Level);
    TrophyLeagueUIData Images => TrophyLeagueUIData.GetCrateUIData((int)Game.TrophyLeagueManager.GetTrophyLeague(m_details.Level));

    protected override void OnCreated()
    {
        m_claimBtn.Tapped += () => ClaimReward().Forget();
        m_infoBtn.WhenPressed(() => LeagueCratePopup.Open(m_crateInfo!, Images));
        Schedule(Hop, after: kHopInterval, every: kHopInterval);
    }

    /// <param name="getLowestClaimable">Returns the lowest level whose crate can be claimed, or -1.</param>
    /// <param name="callback">Called when the server has responded to a claim.</param>
    public void Init(TrophyLeagueLevelDetails details, Func<int> getLowestClaimable, Action callback)
    {
        m_details = details;
        mGetLowestClaimable = getLowestClaimable;
        this.callback = callback;
        var stats = ProfileStats.Mine;
        int division = stats.GetTrophyLeagueDivision();
        bool isUnlocked = division >= details.Level;
        trophyLeague.SetOrUpdateLeagueData(
            (int)Game.TrophyLeagueManager.GetTrophyLeague(details.Level), details.Level, stats.GetTrophies(), details.StartPoints, details.EndPoints);
        mBoard.Style = isUnlocked ? "popup-light" : "tile-off";
        mShield.Color = isUnlocked ? Color.White : mLockedShield;
        mStartPoints.Text = details.StartPoints.ToString(CultureInfo.InvariantCulture);
        mPile.Sprite = mPiles[details.Level % mPiles.Count];
        placeholder.Active = details.Level == 0;
        ShowPlayer(isHere: division == details.Level);
        m_crateInfo = Game.CrateManager?.GetCrate(details.RewardId);
        reward.Active = m_crateInfo != null;
        if (m_crateInfo is not { } crate) return;
        m_CrateName.Text = ScriptLocalization.Get(crate.Name).ToUpperInvariant();
        m_itemRarityTexture.ShowRarity(crate.Rarity);
        SetGuranteedReward(crate);
        SetupCrateState(isUnlocked);
    }

    public override void Refresh()
    {
        if (m_crateInfo != null) SetupCrateState(isUnlocked: ProfileStats.Mine.GetTrophyLeagueDivision() >= m_details.Level);
    }

    void ShowPlayer(bool isHere)
    {
        if (mMe.Node.Active == isHere) return;
        mMe.Node.Active = isHere;
        if (isHere) AvatarManager.Instance.ShowHero(Game.CurrentHero, mMe, "idle_victory", loop: true).Forget();
    }

    /// <summary>
    /// Updates crate and buttons. A crate that was reached can be claimed even if a defeat or a new season has taken the player to a lower division.
    /// </summary>
    void SetupCrateState(bool isUnlocked)
    {
        bool canClaim = CanClaim;
        // Enter and Space press the button that has a ring, so they claim the lowest crate first.
        m_claimBtn.Style = mGetLowestClaimable() == m_details.Level ? "good-ring" : "good";
        m_claimBtn.Node.Active = canClaim;
        mLight.Active = canClaim;
        m_infoBtn.Node.Active = !isUnlocked && !canClaim;
        mClaimed.Active = isUnlocked && !canClaim;
        m_CrateIcon.Sprite = mClaimed.Active ? Images.OpenCrateSprite : Images.CloseCrateSprite;
    }

    /// <summary>Shows how many cards are guaranteed, for two rarities at most. If none are, shows the number of cards in the crate.</summary>
    void SetGuranteedReward(CrateData crate)
    {
        if (crate.GuaranteedCards.Count == 0)
        {
            m_guranteedDesc.Text = ScriptLocalization.Format("{0} CARDS", crate.CardCount);
            return;
        }
        var first = crate.GuaranteedCards.First();
        var last = crate.GuaranteedCards.Last();
        string text = $"{ScriptLocalization.Get("Guaranteed")}: {Words(first)}";
        if (crate.GuaranteedCards.Count > 1) text += "  " + Words(last);
        m_guranteedDesc.Text = text;

        static string Words(KeyValuePair<string, int> cards) => $"x{cards.Value} {ScriptLocalization.Get(cards.Key).ToUpperInvariant()}";
    }

    void Hop()
    {
        if (!Node.IsActive || !m_claimBtn.Node.Active) return;
        m_CrateIcon.Node.JumpTo(m_CrateIcon.Node.Position, kHopHeight, jumps: 1, kHopTime);
    }

    async Task ClaimReward()
    {
        if (mIsClaiming || !CanClaim) return;
        mIsClaiming = true;
        int level = m_details.Level;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        var response = await Game.TrophyLeagueManager.ClaimTrophyLeagueRewards(level);
        UIManager.Instance.PopLoadingScreen();
        if (!this.IsAlive()) return;
        mIsClaiming = false;
        callback?.Invoke();
        if (!response.IsSuccess)
        {
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Something went wrong"));
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip("Crate_Open");
        // Crate keys and trophy guards aren't shown as cards.
        List<Reward> cards = [.. (response.Response ?? []).Where(one => one.ItemId is not (m_cardKey or m_trophyImmunity))];
        if (cards.Count > 0) CardOpeningScript.Open(cards, m_crateInfo?.Image, m_crateInfo?.Name);
    }
}
