using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>The quick chat: the player picks a topic, then a phrase, then a hero for each of its gaps.</summary>
public sealed class QuickChatScreen : Component
{
    const float kFlipTime = 0.15f, kSendDelay = 0.5f, kCardTime = 0.2f, kCardInterval = 0.04f;
    const float kTopicHeight = 114, kTopicsPadding = 24, kResizeTime = 0.2f;

    [Field] Node mCategory = null!;
    [Field] Node mCategoryRows = null!;
    [Field] Node mSubCategory = null!;
    [Field] Node mSubCategoryRows = null!;
    [Field] Node mFillUp = null!;
    [Field] Node mFillUpOptions = null!;
    [Field] Template mTopicCard = null!;
    [Field] Template mPhraseCard = null!;
    [Field] Template mHeroCard = null!;
    [Field] Button mPhrasesBack = null!;
    [Field] Button mFillUpBack = null!;
    [Field] Image mTopicIcon = null!;
    [Field] Label mTopicName = null!;
    [Field] Label txtFinaleChatMsg = null!;
    [Field] Skeleton mPrompter = null!;

    /// <summary>Panel behind the topics and phrases. Null where the quick chat is in a drawer.</summary>
    [Field] Node? mColumn;

    string sFinaleMsg = "";
    Color baseCategoryColor = Color.White;
    bool isWaiting;
    float mFullColumnHeight, mFullTopicsHeight;

    /// <summary>Called when a phrase has been sent.</summary>
    public Action? Sent { get; set; }

    static GameManager Game => GameManager.GetInstance();

    static List<QuickChaItem> Topics
    {
        get
        {
            if (QZ_UtilityClass.IsLobbyScene(Scenes.Active)) return QuickChatLobbyManager.GetInstance().Items;
            bool isDead = Game.GameData.GetMyPlayer() is { IsAlive: false };
            return isDead ? QuickChatGhostGamePlayManager.GetInstance().Items : QuickChatManager.GetInstance().Items();
        }
    }

    protected override void OnCreated()
    {
        mFullColumnHeight = mColumn?.Rect!.Size.Y ?? 0;
        mFullTopicsHeight = mCategory.Rect!.Size.Y;
        mPhrasesBack.Tapped += ShowCategoryTab;
        mFillUpBack.Tapped += OnGotoSubCategoryTab;
    }

    protected override void OnEnabled()
    {
        isWaiting = false;
        ShowCategoryTab();
        AddCategory();
    }

    void ShowCategoryTab() => Show(mCategory);
    void ShowSubCategoryTab() => Show(mSubCategory);
    void ShowFillUpTab() => Show(mFillUp);

    void OnGotoSubCategoryTab()
    {
        if (!isWaiting) ShowSubCategoryTab();
    }

    void Show(Node tab)
    {
        foreach (Node other in (Node[])[mCategory, mSubCategory, mFillUp]) other.Active = other == tab;
        if (mColumn != null) FitColumn(mColumn.Rect!, showsTopics: tab == mCategory);
    }

    /// <summary>Makes the column as high as the topics need. For phrases it always has its full height.</summary>
    void FitColumn(Rect column, bool showsTopics)
    {
        float topicsHeight = Math.Min(mFullTopicsHeight, kTopicHeight * Topics.Count + kTopicsPadding);
        mCategory.Rect!.Size = mCategory.Rect.Size with { Y = topicsHeight };
        float unusedHeight = showsTopics ? mFullTopicsHeight - topicsHeight : 0;
        column.SizeTo(x: null, mFullColumnHeight - unusedHeight, kResizeTime);
    }

    void AddCategory()
    {
        Clear(mCategoryRows);
        foreach (QuickChaItem item in Topics) AddCard<QuickCategory>(mTopicCard, mCategoryRows).SetCategory(item, OnCategoryTap);
        ScrollToTop(mCategoryRows);
    }

    void OnCategoryTap(QuickChaItem item)
    {
        baseCategoryColor = Util.GetColorByCode(item.Color);
        mTopicName.Text = TitleOf(item);
        mTopicIcon.Sprite = IconManager.Instance.GetIconSprite(item.Image);
        ShowSubCategoryTab();
        CheckAndAddSubCategory(item);
    }

    void CheckAndAddSubCategory(QuickChaItem item)
    {
        Clear(mSubCategoryRows);
        foreach (SubCategoriesItem phrase in item.SubCategory)
            AddCard<QuickSubCategory>(mPhraseCard, mSubCategoryRows).SetSubCategory(baseCategoryColor, phrase, OnSubCategoryTap);
        ScrollToTop(mSubCategoryRows);
    }

    void OnSubCategoryTap(SubCategoriesItem phrase)
    {
        sFinaleMsg = ScriptLocalization.Get(phrase.ActualSubMsg);
        if (phrase.FillupTypes.Count == 0)
        {
            Send();
            return;
        }
        ShowFillUpTab();
        DrawOrRefreshFillup(phrase, gap: 0);
    }

    void DrawOrRefreshFillup(SubCategoriesItem phrase, int gap)
    {
        ShowFinaleMsg();
        Clear(mFillUpOptions);
        // In "I saw (A) near (B)", only the second player can be the victim.
        foreach (var (hero, player) in GapOptions(includesDead: gap > 0))
        {
            string name = NameOf(hero), words = WordsFor(hero, player);
            var card = AddCard<QuickFillupWithAvatar>(mHeroCard, mFillUpOptions);
            card.Node.Name = "Option" + name;
            card.SetFillUp(baseCategoryColor, name, player, () => OnFillupCategoryTap(phrase, gap, words));
        }
        ScrollToTop(mFillUpOptions);
    }

    static string NameOf(IPlayerHero hero) => hero.Configuration.HeroName.ToUpperInvariant();

    static string WordsFor(IPlayerHero hero, string player) => player.Length > 0 ? $"{NameOf(hero)} ({player})" : NameOf(hero);

    /// <summary>
    /// Heroes for a gap that aren't in the phrase yet: those of the other players, with the players' names. If there are none, all available heroes.
    /// </summary>
    /// <param name="includesDead">True to include dead players, near whom somebody may have been seen.</param>
    IEnumerable<(IPlayerHero Hero, string Player)> GapOptions(bool includesDead)
    {
        (IPlayerHero, string)[] others =
        [
            .. from player in Game.GameData.Game?.Players ?? []
               where player is { IsMe: false, IsSpectator: false }
               where player.IsAlive || includesDead
               let hero = ClassicLooks.HeroOf(player)
               where hero is not null
               let name = player.Avatar?.DisplayName ?? ""
               where !IsNamed(WordsFor(hero, name))
               select (hero, name),
        ];
        if (others.Length > 0) return others;
        var heroes = Game.HeroManager?.CurrentHeroInventory?.GetSupportedHeros() ?? [];
        return heroes.Where(hero => hero.Configuration.BaseHeroData.IsAvailable && !IsNamed(NameOf(hero))).Select(hero => (hero, ""));
    }

    /// <summary>Whether the player has already chosen this hero for an earlier gap of the phrase.</summary>
    bool IsNamed(string words) => sFinaleMsg.Contains(words, StringComparison.Ordinal);

    void ShowFinaleMsg() => txtFinaleChatMsg.Text = Label.Escape(sFinaleMsg);

    void OnFillupCategoryTap(SubCategoriesItem phrase, int gap, string words)
    {
        if (!isWaiting) Run(ProcessOnTextAfterTap(phrase, gap, words));
    }

    IEnumerator ProcessOnTextAfterTap(SubCategoriesItem phrase, int gap, string words)
    {
        isWaiting = true;
        yield return txtFinaleChatMsg.Node.ScaleTo(1, 0, kFlipTime);
        sFinaleMsg = sFinaleMsg.Replace($"({phrase.FillupTypes[gap]})", words, StringComparison.Ordinal);
        ShowFinaleMsg();
        yield return txtFinaleChatMsg.Node.ScaleTo(1, 1, kFlipTime);
        if (gap + 1 < phrase.FillupTypes.Count) DrawOrRefreshFillup(phrase, gap + 1);
        else
        {
            yield return Wait.AppSeconds(kSendDelay);
            Send();
        }
        isWaiting = false;
    }

    void Send()
    {
        Game.SFS.SendChat(sFinaleMsg);
        mPrompter.Play(track: 0, "report", loop: false);
        mPrompter.Queue(track: 0, "idle", loop: true);
        ShowCategoryTab();
        Sent?.Invoke();
    }

    internal static string TitleOf(QuickChaItem item) => ScriptLocalization.Get(item.Name).ToUpperInvariant();

    /// <summary>Scrolls a list to its top once the new cards are laid out, since it keeps its position from before.</summary>
    void ScrollToTop(Node rows) => Schedule(() =>
    {
        if (rows.GetAbove<ScrollView>() is { } list) list.Place = new(0, 1);
    }, after: 0);

    static void Clear(Node rows)
    {
        foreach (Node row in rows.Children) row.Destroy();
    }

    /// <summary>Adds a card, which appears a moment after the one before.</summary>
    static T AddCard<T>(Template pattern, Node rows) where T : Component
    {
        Node card = pattern.Make(rows);
        Node face = card.GetBelow<Button>()!.Node;
        face.Scale = new(1, 0);
        face.ScaleTo(1, 1, kCardTime).After(rows.Children.Length * kCardInterval).With(Ease.OutBack);
        return card.Get<T>()!;
    }
}
