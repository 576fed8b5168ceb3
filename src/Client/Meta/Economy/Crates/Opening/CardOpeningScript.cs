using System.Collections;
using System.Globalization;
using Api;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Reveals rewards card by card. The cards come out of the crate if there is one, otherwise from above.</summary>
public sealed class CardOpeningScript : PopUp
{
    const float kCardWidth = 354, kWidthInRow = 132, kRowScale = kWidthInRow / kCardWidth, kOverviewScale = 0.86f;
    const float kRiseTime = 0.25f, kFlipTime = 0.35f, kRowMoveTime = 0.2f, kPromptDelay = 0.4f, kStartHeight = 900;
    const float m_cardMoveTime = 0.5f, m_cardStackScaleTime = 0.2f, kMaxStepTime = 0.22f, kCountingTime = 1.1f;

    /// <summary>How many times faster gold and other items are counted than a hero's cards.</summary>
    const float kItemCountingSpeed = 3;
    const int kMaxCountingSteps = 11, kRowWidth = 700, kRowPitch = 150;

    /// <summary>Distance between two cards of the overview at which their scale is <see cref="kOverviewScale"/>.</summary>
    const int kOverviewPitch = 390;
    const int kMaxOverviewPitch = 430, kOverviewWidth = 1800, kOverviewY = 84;

    static readonly Vector2 sRowStart = new(-850, -390), sCardPosition = new(-4, 184), sCratePosition = new(0, -180);

    [Field] Label m_crateNameTxt = null!;
    [Field] CardBoxScript m_cardBox = null!;
    [Field] CardLight mLight = null!;
    [Field] Template m_cardTemplate = null!;
    [Field] Node m_cardContainer = null!;

    /// <summary>The figure that holds up a card in the overview at the end.</summary>
    [Field] Template mShadow = null!;
    [Field] Node mFloor = null!;
    [Field] Node mBackCard = null!;
    [Field] Label m_remainingRewardTxt = null!;
    [Field] Node mRemaining = null!;
    [Field] Label m_tapToOpenTxt = null!;
    [Field] Button m_tapToOpenBtn = null!;
    [Field] Button m_tapToSkipBtn = null!;
    [Field] Button m_proceedBtn = null!;
    [Field] Sound m_CardFlipFx = null!;
    [Field] Sound m_CardSwapFx = null!;

    readonly List<RewardCardManagerScript> m_cardRewardList = [];
    List<Reward> RewardList = [];

    /// <summary>Ids of the heroes and outfits that are new to the player. They are presented once the player closes the screen.</summary>
    List<string> m_newHeroList = [];
    Action<bool>? closeCallback;
    Routine? m_currentCardAnimation;

    /// <summary>Name of the crate's image; empty if the rewards come without a crate.</summary>
    string m_crateName = "";
    Phase mPhase;
    bool m_rewardEnd, mIsClosed;

    /// <summary>Number of rewards revealed so far.</summary>
    int m_tapCount;

    /// <summary>What the screen does with the current card. It decides what a tap does.</summary>
    enum Phase
    {
        /// <summary>The crate arrives, or a card is being revealed. Taps do nothing.</summary>
        Revealing,

        /// <summary>The card counts up, and then its progress bar fills. A tap skips the counting.</summary>
        Completing,

        /// <summary>The player has tapped while the card was being completed. The next card follows by itself.</summary>
        Skipping,

        /// <summary>A tap opens the next card.</summary>
        WaitingForTap,
    }

    static GameManager Game => GameManager.GetInstance();

    bool HasBox => m_crateName.Length > 0;

    /// <param name="crate">Image name of the crate that contained the rewards; null if there was none.</param>
    /// <param name="closed">Called after all cards: with true when the player has closed the screen, with false if it was left in another way.</param>
    public static void Open(List<Reward> rewards, string? crate, string? name, Action<bool>? closed = null) =>
        UIManager.Instance.QueuePush(ScreenId.CardOpeningScreenId, new()
        {
            ["crate"] = crate,
            ["name"] = name,
            ["rewardList"] = rewards,
            ["callback"] = closed,
        });

    public override void OnSetup()
    {
        m_tapToOpenBtn.Tapped += TapToOpenCard;
        m_tapToSkipBtn.Tapped += TapToSkip;
        m_proceedBtn.WhenPressed(Close);
    }

    public override void OnPush(Data data)
    {
        m_crateName = data.Get<string>("crate") ?? "";
        data.TryGet("rewardList", out List<Reward>? rewards);
        RewardList = Merge(rewards ?? []);
        data.TryGet("callback", out closeCallback);
        m_crateNameTxt.Text = data.TryGet("name", out string? name) ? ScriptLocalization.Get(name).ToUpperInvariant() : "";
        m_newHeroList = Game.HeroManager?.CurrentHeroInventory?.TakeNewHeroes() ?? [];
        PushFinished();
        if (RewardList.Count == 0) Close();
        else InitializeScreen();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Combines rewards of the same item into one.</summary>
    public static List<Reward> Merge(List<Reward> rewards) =>
        [.. rewards.GroupBy(reward => reward.ItemId).Select(same => new Reward { ItemId = same.Key, Quantity = same.Sum(reward => reward.Quantity) })];

    public void InitializeScreen()
    {
        QZ_SoundManager.Instance.StopAllAudio();
        m_cardBox.Node.Active = HasBox;
        ShowRemaining();
        Run(HasBox ? BoxOpeningSetUp() : OpenNextCard());
    }

    /// <summary>Shows the next card. While the current card is still counting up, skips the counting instead.</summary>
    public void TapToOpenCard()
    {
        if (mPhase != Phase.WaitingForTap)
        {
            TapToSkip();
            return;
        }
        mPhase = Phase.Revealing;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Tap");
        HideTapToOpen();
        Run(OpenNextCard());
    }

    /// <summary>Ends the counting of the current card at once. The next card then follows by itself.</summary>
    public void TapToSkip()
    {
        if (mPhase != Phase.Completing) return;
        mPhase = Phase.Skipping;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Tap");
        bool isCounting = m_currentCardAnimation is { IsRunning: true };
        // The progress bar, which fills after the counting, can't be skipped.
        if (!isCounting) return;
        Stop(m_currentCardAnimation);
        Complete(m_cardRewardList[^1], RewardList[m_tapCount - 1].Quantity);
    }

    public void ShowTapToOpen()
    {
        m_tapToOpenTxt.Node.Active = true;
        m_tapToOpenTxt.FadeTo(0.75f, time: 1).Loop(times: -1, LoopKind.Back);
    }

    public void HideTapToOpen() => m_tapToOpenTxt.Node.Active = false;

    /// <summary>Closes the screen, presents new heroes and outfits if there are any, and then calls the callback.</summary>
    public void Close()
    {
        if (mIsClosed) return;
        mIsClosed = true;
        MenuMusic.Resume();
        WayBack.From(id);
        if (m_newHeroList.Count > 0) CharacterRevealScreen.Open(m_newHeroList, closeCallback);
        else closeCallback?.Invoke(true);
        GameActionManager.Notification.NotificationUpdate?.Invoke(NotificationType.Hero);
        GameActionManager.StarInfoScreen.UpdateStar?.Invoke();
        if (UIManager.Instance.IsOpen(ScreenId.HeroProgressionScreenId)) GameActionManager.HeroProgression.UpdatedHero?.Invoke();
    }

    /// <summary>
    /// Called when the screen is gone. If the player has left it without <see cref="Close"/>, such as for an upgrade, resumes the music,
    /// and calls the callback if all cards were revealed.
    /// </summary>
    protected override void OnDestroyed()
    {
        // When the game quits, the other screens may be gone already.
        if (mIsClosed || !UIManager.Instance.IsAlive()) return;
        MenuMusic.Resume();
        if (m_rewardEnd) closeCallback?.Invoke(false);
    }

    IEnumerator BoxOpeningSetUp()
    {
        m_cardBox.SetupCardBox(m_crateName);
        yield return m_cardBox.Arrive();
        mPhase = Phase.WaitingForTap;
        yield return Wait.Seconds(kPromptDelay);
        if (mPhase == Phase.WaitingForTap && m_tapCount == 0) ShowTapToOpen();
    }

    IEnumerator OpenNextCard()
    {
        if (m_tapCount == 0 && HasBox) yield return m_cardBox.Burst();
        mLight.Hide();
        if (m_tapCount == RewardList.Count)
        {
            yield return CentreCards();
            yield break;
        }
        MoveIntoRow();
        var reward = RewardList[m_tapCount];
        m_tapCount++;
        var card = AddCard(reward, out bool isNew);
        yield return Reveal(card);
        if (isNew) card.m_rewardCard.ShowAsNew();
        mPhase = Phase.Completing;
        m_currentCardAnimation = Run(RunCounter(card, reward.Quantity));
    }

    RewardCardManagerScript AddCard(Reward reward, out bool isNew)
    {
        var skin = Game.SkinManager?.Configuration.GetSkin(reward.ItemId);
        var hero = HeroOf(reward.ItemId, skin);
        // An outfit always counts as new.
        if (skin != null) m_newHeroList.Add(skin.Id);
        isNew = hero != null && (skin != null || m_newHeroList.Contains(hero.BaseId));
        var card = m_cardTemplate.Make(m_cardContainer).Get<RewardCardManagerScript>()!;
        // A reward that has nothing to do with a hero is described by its item id.
        object heroOrItemId = hero is null ? reward.ItemId : hero;
        card.SetRewardInfo(heroOrItemId, reward.ItemId);
        card.SetQuantity(1);
        m_cardRewardList.Add(card);
        ShowRemaining();
        return card;
    }

    /// <summary>The hero whose tokens or outfit the item is; null for other items.</summary>
    static IHeroConfig? HeroOf(string itemId, HeroSkinData? skin) => skin is null
        ? Game.HeroManager?.BuildHeroConfigForHeroToken(itemId)
        : Game.HeroManager?.BuildHeroConfigWithBaseId(skin.BaseHeroId);

    /// <summary>Shows the back of the card and the light of its rarity, then turns the card over.</summary>
    IEnumerator Reveal(RewardCardManagerScript card)
    {
        card.Node.Active = false;
        mBackCard.Active = true;
        mBackCard.Position = HasBox ? sCratePosition : sCardPosition with { Y = kStartHeight };
        mBackCard.Scale = new(HasBox ? 0.2f : 1);
        mBackCard.MoveTo(sCardPosition.X, sCardPosition.Y, kRiseTime).With(Ease.OutBack);
        if (HasBox) m_cardBox.Toss();
        yield return mBackCard.ScaleTo(1, 1, kRiseTime);
        var trembling = mBackCard.Shake(strength: 3, kRiseTime, swings: 6, turn: true).Loop(times: -1);
        yield return mLight.Show(card.m_rewardCard.Rarity, isThrill: card.Hero != null);
        trembling.Stop();
        mBackCard.Angle = 0;
        QZ_SoundManager.Instance.PlayAudioClip(m_CardFlipFx);
        yield return mBackCard.ScaleTo(0, 1, kFlipTime / 2).With(Ease.InQuad);
        mBackCard.Active = false;
        card.Node.Active = true;
        card.Node.Position = sCardPosition;
        card.Node.Scale = new(0, 1);
        yield return card.Node.ScaleTo(1, 1, kFlipTime / 2).With(Ease.OutBack);
    }

    /// <summary>Counts up the quantity on the card. For a hero, copies are stacked behind the card.</summary>
    IEnumerator RunCounter(RewardCardManagerScript card, int quantity)
    {
        int added = quantity - 1;
        int steps = Math.Min(added, kMaxCountingSteps);
        float stepTime = Math.Min(kMaxStepTime, kCountingTime / Math.Max(1, steps));
        if (card.Hero is null) stepTime /= kItemCountingSpeed;
        m_tapToSkipBtn.Node.Active = card.Hero != null && steps > 0;
        for (int step = 1; step <= steps; step++)
        {
            card.SetQuantity(1 + (int)((long)added * step / steps));
            QZ_SoundManager.Instance.PlayAudioClip(m_CardSwapFx);
            if (card.Hero != null) card.StackReward(step - 1, card.m_rewardCard.Rarity);
            Tween.StopAll(card.m_rewardCard.Node, finish: true);
            card.m_rewardCard.Node.Punch(new(0.06f), m_cardStackScaleTime, swings: 1);
            yield return Wait.Seconds(stepTime);
        }
        Complete(card, quantity);
    }

    void Complete(RewardCardManagerScript card, int quantity)
    {
        m_tapToSkipBtn.Node.Active = false;
        card.SetQuantity(quantity);
        card.UpgradeInfo(OnCardCompleted);
    }

    void OnCardCompleted()
    {
        if (mPhase == Phase.Skipping)
        {
            mPhase = Phase.Revealing;
            Run(OpenNextCard());
            return;
        }
        mPhase = Phase.WaitingForTap;
    }

    /// <summary>Moves the current card into the row of earlier cards. If there are many, they lie closer together.</summary>
    void MoveIntoRow()
    {
        float pitch = Math.Min(kRowPitch, kRowWidth / (float)Math.Max(1, m_cardRewardList.Count));
        for (int i = 0; i < m_cardRewardList.Count; i++)
            MoveCard(m_cardRewardList[i].Node, sRowStart + new Vector2(i * pitch, 0), kRowScale, kRowMoveTime, Ease.OutQuad);
    }

    IEnumerator CentreCards()
    {
        m_rewardEnd = true;
        // All cards are revealed, so the menu music goes on.
        MenuMusic.Resume();
        m_tapToOpenBtn.Node.Active = false;
        if (HasBox) m_cardBox.Leave();
        int count = m_cardRewardList.Count;
        float pitch = Math.Min(kMaxOverviewPitch, kOverviewWidth / (float)count);
        // The closer together the cards are, the smaller.
        float scale = kOverviewScale * pitch / kOverviewPitch;
        float middle = (count - 1) / 2f;
        for (int i = 0; i < count; i++)
        {
            float x = (i - middle) * pitch;
            MoveCard(m_cardRewardList[i].Node, new(x, kOverviewY), scale, m_cardMoveTime, Ease.OutBack);
            AddBearer(x, scale);
        }
        yield return Wait.Seconds(m_cardMoveTime);
        m_proceedBtn.Node.Active = true;
        m_proceedBtn.Node.Scale = new(0.6f);
        m_proceedBtn.Node.ScaleTo(1, 1, kRiseTime).With(Ease.OutBack);
        // Leaving for an upgrade would skip the presentation of new heroes.
        if (m_newHeroList.Count > 0) yield break;
        foreach (var card in m_cardRewardList)
            if (card.Hero is { } hero) card.ShowUpgradeBtn(Game.ProgressionManager?.CanUpgrade(hero.BaseId, checkCurrency: true) == true);
    }

    void AddBearer(float x, float scale)
    {
        var bearer = mShadow.Make(mFloor);
        bearer.Active = true;
        bearer.Position = bearer.Position with { X = x };
        bearer.Scale = Vector2.Zero;
        bearer.ScaleTo(scale, scale, m_cardMoveTime);
    }

    void ShowRemaining()
    {
        int left = RewardList.Count - m_tapCount;
        mRemaining.Active = left > 0;
        m_remainingRewardTxt.Text = string.Format(CultureInfo.InvariantCulture,
            ScriptLocalization.Get(left == 1 ? "{0} ITEM REMAINING" : "{0} ITEMS REMAINING"), left);
    }

    static void MoveCard(Node card, Vector2 position, float scale, float time, Ease ease)
    {
        card.MoveTo(position.X, position.Y, time).With(ease);
        card.ScaleTo(scale, scale, time).With(ease);
    }
}
