using System.Collections;
using System.Globalization;
using Api;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>What somebody got, card by card: out of a crate if there was one, else down from above.</summary>
public sealed class CardOpeningScript : PopUp
{
    const float kSmall = 132f / 354, kLarge = 0.86f, kRise = 0.25f, kTurn = 0.35f, kMove = 0.2f, kPromptAfter = 0.4f, kAbove = 900;
    const float m_cardMoveTime = 0.5f, m_cardStackScaleTime = 0.2f, kLongestClap = 0.22f, kCounting = 1.1f;
    const int kMostClaps = 11, kRowWidth = 700, kPitch = 150, kLastPitch = 390, kWidestPitch = 430, kLastWidth = 1800, kLastHeight = 84;

    static readonly Vector2 sRowStart = new(-850, -390), sCardPlace = new(-4, 184), sMouth = new(0, -180);

    [Field] Label m_crateNameTxt = null!;
    [Field] CardBoxScript m_cardBox = null!;
    [Field] CardLight mLight = null!;
    [Field] Template m_cardTemplate = null!;
    [Field] Node m_cardContainer = null!;
    /// <summary>What each card throws on the floor at the end.</summary>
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
    List<string> m_newHeroList = [];
    Action<bool>? closeCallback;
    Routine? m_currentCardAnimation;
    string m_crateName = "";
    bool mCanTap, mIsCounting, mIsHurried, m_rewardEnd, mIsClosed;
    int m_tapCount;

    static GameManager Game => GameManager.GetInstance();

    bool HasBox => m_crateName.Length > 0;

    /// <param name="crate">The picture of the crate that they were in, if any.</param>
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
        RewardList = Merge(data.TryGet("rewardList", out List<Reward>? rewards) ? rewards ?? [] : []);
        data.TryGet("callback", out closeCallback);
        m_crateNameTxt.Text = data.TryGet("name", out string? name) ? ScriptLocalization.Get(name).ToUpperInvariant() : "";
        m_newHeroList = Game.HeroManager?.CurrentHeroInventory?.TakeNewcomers() ?? [];
        PushFinished();
        if (RewardList.Count == 0) Close();
        else InitializeScreen();
    }

    public override void OnPop() => PopFinished();

    /// <summary>The same thing twice is one card with more on it.</summary>
    public static List<Reward> Merge(List<Reward> rewards) =>
        [.. rewards.GroupBy(reward => reward.ItemId).Select(same => new Reward { ItemId = same.Key, Quantity = same.Sum(reward => reward.Quantity) })];

    public void InitializeScreen()
    {
        QZ_SoundManager.Instance.StopAllAudio();
        m_cardBox.Node.Active = HasBox;
        ShowRemaining();
        Run(HasBox ? BoxOpeningSetUp() : Next());
    }

    /// <summary>Whoever taps while a card still counts wants the next one.</summary>
    public void TapToOpenCard()
    {
        if (!mCanTap)
        {
            TapToSkip();
            return;
        }
        mCanTap = false;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Tap");
        HideTapToOpen();
        Run(Next());
    }

    /// <summary>The copies of this card are not counted out; the next one follows by itself.</summary>
    public void TapToSkip()
    {
        if (!mIsCounting || mIsHurried) return;
        mIsHurried = true;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Tap");
        // else only its bar still fills
        if (m_currentCardAnimation is not { IsRunning: true }) return;
        Stop(m_currentCardAnimation);
        Complete(m_cardRewardList[^1], RewardList[m_tapCount - 1].Quantity);
    }

    public void ShowTapToOpen()
    {
        m_tapToOpenTxt.Node.Active = true;
        m_tapToOpenTxt.FadeTo(0.75f, 1).Loop(-1, LoopKind.Back);
    }

    public void HideTapToOpen() => m_tapToOpenTxt.Node.Active = false;

    /// <summary>Who is new makes his entrance first; the caller hears of the end after that.</summary>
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

    /// <summary>Left by way of an upgrade: whoever waits for the end must hear of it all the same.</summary>
    protected override void OnDestroyed()
    {
        if (mIsClosed) return;
        QZ_SoundManager.Instance.PlayBgClip();
        if (m_rewardEnd) closeCallback?.Invoke(false);
    }

    IEnumerator BoxOpeningSetUp()
    {
        m_cardBox.SetupCardBox(m_crateName);
        yield return m_cardBox.Arrive();
        mCanTap = true;
        yield return Wait.Seconds(kPromptAfter);
        if (mCanTap && m_tapCount == 0) ShowTapToOpen();
    }

    IEnumerator Next()
    {
        if (m_tapCount == 0 && HasBox) yield return m_cardBox.Burst();
        mLight.Hide();
        if (m_tapCount == RewardList.Count)
        {
            yield return Centre();
            yield break;
        }
        PutIntoRow();
        var reward = RewardList[m_tapCount++];
        var card = AddCard(reward, out bool isNew);
        yield return Reveal(card);
        if (isNew) card.m_rewardCard.ShowAsNew();
        (mIsCounting, mIsHurried) = (true, false);
        m_currentCardAnimation = Run(Stack(card, reward.Quantity));
    }

    RewardCardManagerScript AddCard(Reward reward, out bool isNew)
    {
        var skin = Game.SkinManager?.Configuration.GetSkin(reward.ItemId);
        var hero = skin is null ? Game.HeroManager?.BuildHeroConfigForHeroToken(reward.ItemId) : Game.HeroManager?.BuildHeroConfigWithBaseId(skin.BaseHeroId);
        if (skin != null) m_newHeroList.Add(skin.Id);
        isNew = hero != null && m_newHeroList.Contains(skin?.Id ?? hero.BaseId);
        var card = m_cardTemplate.Make(m_cardContainer).Get<RewardCardManagerScript>()!;
        card.SetRewardInfo(hero ?? (object)reward.ItemId, reward.ItemId);
        card.SetQuantity(1);
        m_cardRewardList.Add(card);
        ShowRemaining();
        return card;
    }

    /// <summary>First only its back is seen, and the light in its colour.</summary>
    IEnumerator Reveal(RewardCardManagerScript card)
    {
        (card.Node.Active, mBackCard.Active) = (false, true);
        (mBackCard.Position, mBackCard.Scale) = (HasBox ? sMouth : sCardPlace with { Y = kAbove }, new(HasBox ? 0.2f : 1));
        mBackCard.MoveTo(sCardPlace.X, sCardPlace.Y, kRise).With(Ease.OutBack);
        if (HasBox) m_cardBox.Toss();
        yield return mBackCard.ScaleTo(1, 1, kRise);
        var tremble = mBackCard.Shake(3, kRise, 6, turn: true).Loop(-1);
        yield return mLight.Show(card.m_rewardCard.Rarity, isThrill: card.Hero != null);
        tremble.Stop();
        mBackCard.Angle = 0;
        QZ_SoundManager.Instance.PlayAudioClip(m_CardFlipFx);
        yield return mBackCard.ScaleTo(0, 1, kTurn / 2).With(Ease.InQuad);
        mBackCard.Active = false;
        card.Node.Active = true;
        card.Node.Position = sCardPlace;
        card.Node.Scale = new(0, 1);
        yield return card.Node.ScaleTo(1, 1, kTurn / 2).With(Ease.OutBack);
    }

    /// <summary>A hero's copies clap onto his card; money only counts up.</summary>
    IEnumerator Stack(RewardCardManagerScript card, int quantity)
    {
        int claps = Math.Min(quantity - 1, kMostClaps);
        m_tapToSkipBtn.Node.Active = card.Hero != null && claps > 0;
        for (int clap = 1; clap <= claps; clap++)
        {
            card.SetQuantity(1 + (int)((long)(quantity - 1) * clap / claps));
            QZ_SoundManager.Instance.PlayAudioClip(m_CardSwapFx);
            if (card.Hero != null) card.StackReward(clap - 1, card.m_rewardCard.Rarity);
            Tween.StopAll(card.m_rewardCard.Node, finish: true);
            card.m_rewardCard.Node.Punch(new(0.06f), m_cardStackScaleTime, 1);
            yield return Wait.Seconds(Math.Min(kLongestClap, kCounting / claps) / (card.Hero is null ? 3 : 1));
        }
        Complete(card, quantity);
    }

    void Complete(RewardCardManagerScript card, int quantity)
    {
        m_tapToSkipBtn.Node.Active = false;
        card.SetQuantity(quantity);
        card.UpgradeInfo(GoOn);
    }

    void GoOn()
    {
        mIsCounting = false;
        if (mIsHurried) Run(Next());
        else mCanTap = true;
    }

    /// <summary>The card that was looked at joins the others, which move together if there are many.</summary>
    void PutIntoRow()
    {
        float pitch = Math.Min(kPitch, kRowWidth / (float)Math.Max(1, m_cardRewardList.Count));
        for (int i = 0; i < m_cardRewardList.Count; i++) Place(m_cardRewardList[i].Node, sRowStart + new Vector2(i * pitch, 0), kSmall, kMove, Ease.OutQuad);
    }

    IEnumerator Centre()
    {
        m_rewardEnd = true;
        // all is on the table: it is looked at with music
        MenuMusic.Resume();
        m_tapToOpenBtn.Node.Active = false;
        if (HasBox) m_cardBox.Leave();
        int count = m_cardRewardList.Count;
        float pitch = Math.Min(kWidestPitch, kLastWidth / (float)count), scale = kLarge * pitch / kLastPitch;
        for (int i = 0; i < count; i++)
        {
            float x = (i - (count - 1) / 2f) * pitch;
            Place(m_cardRewardList[i].Node, new(x, kLastHeight), scale, m_cardMoveTime, Ease.OutBack);
            ThrowShadow(x, scale);
        }
        yield return Wait.Seconds(m_cardMoveTime);
        m_proceedBtn.Node.Active = true;
        m_proceedBtn.Node.Scale = new(0.6f);
        m_proceedBtn.Node.ScaleTo(1, 1, kRise).With(Ease.OutBack);
        if (m_newHeroList.Count > 0) yield break;
        foreach (var card in m_cardRewardList)
            if (card.Hero is { } hero) card.ShowUpgradeBtn(Game.ProgressionManager?.CanUpgrade(hero.BaseId, true) == true);
    }

    void ThrowShadow(float x, float scale)
    {
        var shadow = mShadow.Make(mFloor);
        (shadow.Active, shadow.Position, shadow.Scale) = (true, shadow.Position with { X = x }, Vector2.Zero);
        shadow.ScaleTo(scale, scale, m_cardMoveTime);
    }

    void ShowRemaining()
    {
        int left = RewardList.Count - m_tapCount;
        mRemaining.Active = left > 0;
        m_remainingRewardTxt.Text = string.Format(CultureInfo.InvariantCulture,
            ScriptLocalization.Get(left == 1 ? "{0} ITEM REMAINING" : "{0} ITEMS REMAINING"), left);
    }

    static void Place(Node card, Vector2 place, float scale, float time, Ease ease)
    {
        card.MoveTo(place.X, place.Y, time).With(ease);
        card.ScaleTo(scale, scale, time).With(ease);
    }
}
