using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Ready-made phrases beside the chat of a room: a topic, a phrase, and a hero for each of its gaps.</summary>
public sealed class QuickChatScreen : Component
{
    const float kFold = 0.15f, kReadIt = 0.5f, kDeal = 0.2f, kDealEvery = 0.04f;
    const float kTopic = 114, kEdge = 24, kGrows = 0.2f;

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

    /// <summary>A column that is as long as its topics; none where they have a drawer.</summary>
    [Field] Node? mColumn;

    string sFinaleMsg = "";
    Color baseCategoryColor = Color.White;
    bool isWaiting;
    float mTallColumn, mTallTopics;

    /// <summary>A phrase has gone out.</summary>
    public Action? Sent { get; set; }

    static GameManager Game => GameManager.GetInstance();

    static List<QuickChaItem> Topics =>
        QZ_UtilityClass.IsLobbyScene(Scenes.Active) ? QuickChatLobbyManager.GetInstance().Items
        : Game.GameData.GetMyPlayer() is { IsAlive: false } ? QuickChatGhostGamePlayManager.GetInstance().Items
        : QuickChatManager.GetInstance().Items();

    protected override void OnCreated()
    {
        mTallColumn = mColumn?.Rect!.Size.Y ?? 0;
        mTallTopics = mCategory.Rect!.Size.Y;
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
        if (mColumn != null) FitColumn(mColumn.Rect!, tab == mCategory);
    }

    /// <summary>Few topics stand right above the prompter; phrases need all of it.</summary>
    void FitColumn(Rect column, bool showsTopics)
    {
        float topics = Math.Min(mTallTopics, kTopic * Topics.Count + kEdge);
        mCategory.Rect!.Size = mCategory.Rect.Size with { Y = topics };
        column.SizeTo(null, mTallColumn - (showsTopics ? mTallTopics - topics : 0), kGrows);
    }

    void AddCategory()
    {
        Clear(mCategoryRows);
        foreach (QuickChaItem item in Topics) Deal<QuickCategory>(mTopicCard, mCategoryRows).SetCategory(item, OnCategoryTap);
        BeginAtTop(mCategoryRows);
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
            Deal<QuickSubCategory>(mPhraseCard, mSubCategoryRows).SetSubCategory(baseCategoryColor, phrase, OnSubCategoryTap);
        BeginAtTop(mSubCategoryRows);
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
        DrawOrRefreshFillup(phrase, 0);
    }

    void DrawOrRefreshFillup(SubCategoriesItem phrase, int gap)
    {
        ShowFinaleMsg();
        Clear(mFillUpOptions);
        foreach (var (hero, player) in Nameable(gap > 0))
        {
            string name = NameOf(hero), words = WordsFor(hero, player);
            var card = Deal<QuickFillupWithAvatar>(mHeroCard, mFillUpOptions);
            card.Node.Name = "Option" + name;
            card.SetFillUp(baseCategoryColor, name, player, () => OnFillupCategoryTap(phrase, gap, words));
        }
        BeginAtTop(mFillUpOptions);
    }

    static string NameOf(IPlayerHero hero) => hero.Configuration.HeroName.ToUpperInvariant();

    static string WordsFor(IPlayerHero hero, string player) => player.Length > 0 ? $"{NameOf(hero)} ({player})" : NameOf(hero);

    /// <summary>The others who live, with the names on their plates; all heroes where nobody else is there.</summary>
    /// <param name="alsoDead">He may have been seen near somebody who is dead.</param>
    IEnumerable<(IPlayerHero Hero, string Player)> Nameable(bool alsoDead)
    {
        (IPlayerHero, string)[] others =
        [
            .. from player in Game.GameData.Game?.Players ?? []
               where player is { IsMe: false, IsSpectator: false } && (player.IsAlive || alsoDead)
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

    /// <summary>By the gap before: nobody stands near himself.</summary>
    bool IsNamed(string words) => sFinaleMsg.Contains(words, StringComparison.Ordinal);

    void ShowFinaleMsg() => txtFinaleChatMsg.Text = Label.Escape(sFinaleMsg);

    void OnFillupCategoryTap(SubCategoriesItem phrase, int gap, string words)
    {
        if (!isWaiting) Run(ProcessOnTextAfterTap(phrase, gap, words));
    }

    IEnumerator ProcessOnTextAfterTap(SubCategoriesItem phrase, int gap, string words)
    {
        isWaiting = true;
        yield return txtFinaleChatMsg.Node.ScaleTo(1, 0, kFold);
        sFinaleMsg = sFinaleMsg.Replace($"({phrase.FillupTypes[gap]})", words, StringComparison.Ordinal);
        ShowFinaleMsg();
        yield return txtFinaleChatMsg.Node.ScaleTo(1, 1, kFold);
        if (gap + 1 < phrase.FillupTypes.Count) DrawOrRefreshFillup(phrase, gap + 1);
        else
        {
            yield return Wait.AppSeconds(kReadIt);
            Send();
        }
        isWaiting = false;
    }

    void Send()
    {
        Game.SFS.SendChat(sFinaleMsg);
        mPrompter.Play(0, "report", false);
        mPrompter.Queue(0, "idle", true);
        ShowCategoryTab();
        Sent?.Invoke();
    }

    internal static string TitleOf(QuickChaItem item) => ScriptLocalization.Get(item.Name).ToUpperInvariant();

    /// <summary>As soon as the new cards lie in their places: the list still hangs where the one before was left.</summary>
    void BeginAtTop(Node rows) => Schedule(() =>
    {
        if (rows.GetAbove<ScrollView>() is { } list) list.Place = new(0, 1);
    }, 0);

    static void Clear(Node rows)
    {
        foreach (Node row in rows.Children) row.Destroy();
    }

    /// <summary>Cards come one after the other.</summary>
    static T Deal<T>(Template pattern, Node rows) where T : Component
    {
        Node card = pattern.Make(rows), face = card.GetBelow<Button>()!.Node;
        face.Scale = new(1, 0);
        face.ScaleTo(1, 1, kDeal).After(rows.Children.Length * kDealEvery).With(Ease.OutBack);
        return card.Get<T>()!;
    }
}
