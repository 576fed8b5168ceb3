using System.Collections;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Presents new heroes and skins: the figure bursts through wrapping paper, and a jury awards its marks.</summary>
public sealed class CharacterRevealScreen : PopUp
{
    const float kBulgeTime = 0.22f, kTearTime = 0.25f, kJumpTime = 0.35f, kSlamTime = 0.2f, kStepDelay = 0.1f,
        kJuryDelay = 0.2f, kButtonDelay = 0.4f, kCloseTime = 0.2f, kFigureScale = 1.4f;
    const int kBulgeCount = 3;
    /// <summary>Scale of the paper at its first bulge, and how much larger each further one is.</summary>
    const float kFirstBulgeScale = 1.03f, kBulgeGrowth = 0.02f;

    [Field] Skeleton mSkeleton = null!;
    [Field] Node mFigure = null!;
    [Field] Node mPaper = null!;
    [Field] Image mHole = null!;
    [Field] Image mRays = null!;
    [Field] Label m_nameTxt = null!;
    [Field] Node mTag = null!;
    [Field] Label m_classTxt = null!;
    [Field] Image m_classIcon = null!;
    [Field] Node mBubble = null!;
    [Field] Label m_descriptionTxt = null!;
    [Field] List<Node> mJury = [];
    [Field] Node mInfo = null!;
    [Field] Label m_infoTxt = null!;
    [Field] CustomButtonView m_closeBtn = null!;
    [Field] CustomButtonView m_equipBtn = null!;
    [Field] Node mConfetti = null!;
    [Field] string m_introAnime = "victory";
    [Field] string m_idleAnime = "idle";

    readonly List<string> mToReveal = [];
    HeroSkinData? m_skinData;
    IHeroConfig? m_currentHero;
    Action<bool>? closeCallback;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Presents new heroes and skins, one after the other.</summary>
    /// <param name="onClosed">Called with true when the screen closes after the last one.</param>
    public static void Open(List<string> newcomers, Action<bool>? onClosed = null) =>
        UIManager.Instance.QueuePush(ScreenId.CharacterRevealScreenId, new() { ["NewHero"] = newcomers, ["callback"] = onClosed });

    public override void OnSetup()
    {
        m_closeBtn.Init(text: "", AudioClipHandler.ClickBack, GoOnOrClose);
        m_equipBtn.Init(ScriptLocalization.Get("EQUIP"), AudioClipHandler.ClickEquip, OnEquip);
    }

    public override void OnPush(Data data)
    {
        mToReveal.Clear();
        if (data.TryGet("NewHero", out List<string>? newcomers) && newcomers is not null) mToReveal.AddRange(newcomers);
        // Only developers open the screen without newcomers, to look at it.
        if (mToReveal.Count == 0 && Game.CurrentHero is { } mine) mToReveal.Add(mine.BaseId);
        closeCallback = data.TryGet("callback", out Action<bool>? callback) ? callback : null;
        PresentNext();
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Presents the next hero or skin. If the catalogue doesn't know it, goes on to the one after it.</summary>
    void PresentNext()
    {
        string newcomer = mToReveal[0];
        mToReveal.RemoveAt(0);
        m_skinData = Game.SkinManager?.Configuration.GetSkin(newcomer);
        m_currentHero = Game.HeroManager?.BuildHeroConfigWithBaseId(m_skinData?.BaseHeroId ?? newcomer);
        if (m_currentHero is null) GoOnOrClose();
        else Present(m_currentHero);
    }

    void Present(IHeroConfig newcomer)
    {
        LogUnlock(newcomer);
        mHole.Sprite = Content.Get<Sprite>("reveal_hole_" + HeroLook.Key(newcomer.ItemRarity));
        mRays.Color = IconManager.Instance.GetCharacterColorInfo(newcomer.ItemRarity).RayColor with { A = mRays.Alpha };
        m_nameTxt.Text = (m_skinData is null ? newcomer.HeroName : ScriptLocalization.Get(m_skinData.Name)).ToUpperInvariant();
        m_descriptionTxt.Text = $"\"{ScriptLocalization.Get(newcomer.BaseHeroData.Taunt).ToUpperInvariant()}\"";
        m_classIcon.Sprite = IconManager.Instance.GetHeroTypeIcon((int)newcomer.HeroClass);
        m_classTxt.Text = ScriptLocalization.Get(newcomer.HeroClass.ToString()).ToUpperInvariant();
        m_infoTxt.Text = ScriptLocalization.Get(m_skinData is null ? "NEW HERO" : "NEW SKIN");
        StopRoutines();
        Run(Play(newcomer));
    }

    static void LogUnlock(IHeroConfig newcomer)
    {
        if (Game.HeroManager?.BuildPlayerHero(newcomer, itemInventory: null) is { } built)
            Tarsel.Analytics.GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("heroUnlock",
                Game.HeroManager.GetAnalyticsParametersForHero(built, includeStats: true));
    }

    IEnumerator Play(IHeroConfig newcomer)
    {
        Node[] shownLater = [mHole.Node, mFigure, m_nameTxt.Node, mTag, mBubble, mInfo, m_closeBtn.Node, m_equipBtn.Node, .. mJury];
        foreach (var part in shownLater) Hide(part);
        mConfetti.Active = false;
        yield return LoadFigure(newcomer);
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.HeroReveal);
        for (int i = 0; i < kBulgeCount; i++)
        {
            float scale = kFirstBulgeScale + kBulgeGrowth * i;
            yield return mPaper.ScaleTo(scale, scale, kBulgeTime / 2).Loop(times: 2, LoopKind.Back);
        }
        PopIn(mHole.Node, from: 0.1f, kTearTime);
        PopIn(mFigure, from: 0.6f, kJumpTime);
        PlayIntro();
        mConfetti.Active = true;
        yield return Wait.Seconds(kJumpTime);
        PopIn(m_nameTxt.Node, from: 1.4f, kSlamTime, Ease.InQuad);
        yield return Wait.Seconds(kStepDelay);
        PopIn(mTag, from: 0, kSlamTime);
        yield return Wait.Seconds(kStepDelay);
        PopIn(mBubble, from: 0, kSlamTime);
        yield return Wait.Seconds(kJuryDelay);
        foreach (var juror in mJury)
        {
            PopIn(juror, from: 0.3f, kSlamTime);
            QZ_SoundManager.Instance.PlayBeside("Card_Flip");
            yield return Wait.Seconds(kStepDelay);
        }
        yield return Wait.Seconds(kButtonDelay);
        PopIn(mInfo, from: 0, kSlamTime);
        PopIn(m_closeBtn.Node, from: 0, kSlamTime);
        if (!IsWorn(newcomer)) PopIn(m_equipBtn.Node, from: 0, kSlamTime);
    }

    /// <summary>Loads the figure. If that fails, the rest of the screen still appears, with the button to close it.</summary>
    async Task LoadFigure(IHeroConfig newcomer)
    {
        var look = new HeroAvatar(newcomer.BaseHeroData, m_skinData);
        var skeleton = await AvatarManager.Instance.GetSkeletonAssetByKey(look.SkeletonId);
        if (skeleton is null || !this.IsAlive()) return;
        mSkeleton.Node.Scale = new(newcomer.HeroScale * kFigureScale);
        mSkeleton.Skin = look.DefaultSkinName;
        mSkeleton.Data = skeleton;
    }

    void PlayIntro()
    {
        if (mSkeleton.Data?.Has(m_introAnime) != true)
        {
            mSkeleton.Play(track: 0, m_idleAnime, loop: true);
            return;
        }
        mSkeleton.Play(track: 0, m_introAnime, loop: false);
        mSkeleton.Queue(track: 0, m_idleAnime, loop: true);
    }

    bool IsWorn(IHeroConfig newcomer) =>
        Game.HeroManager!.CurrentHeroInventory!.IsHeroEquipped(newcomer.BaseId)
            && (m_skinData is null || Game.SkinManager!.Inventory.IsSkinEquipped(m_skinData));

    void OnEquip()
    {
        if (m_currentHero is not { } newcomer || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        var skin = m_skinData;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        // The level comes from the player's data, since the hero may already be above the first one.
        var config = Game.ProgressionManager?.GetCurrentUpgradeLevel(newcomer.BaseId)?.Configuration ?? newcomer;
        Game.HeroManager!.CurrentHeroInventory!.EquipHero(config, OnHeroEquipped);

        void OnHeroEquipped(bool isDone)
        {
            if (isDone && skin is not null) Game.SkinManager!.Inventory.EquipSkin(newcomer.BaseId, skin, Finish);
            else Finish(isDone);
        }

        void Finish(bool isDone)
        {
            if (isDone) OnEquipped(newcomer);
            else ShowError();
        }
    }

    static void ShowError()
    {
        UIManager.Instance.PopLoadingScreen();
        QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }

    /// <summary>Called when the hero is equipped. The player may have gone on to the next hero in the meantime.</summary>
    void OnEquipped(IHeroConfig newcomer)
    {
        UIManager.Instance.PopLoadingScreen();
        if (!this.IsAlive()) return;
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        GameActionManager.StarInfoScreen.UpdateStar?.Invoke();
        if (m_currentHero == newcomer) GoOnOrClose();
    }

    /// <summary>Closes the hole in the paper, then presents the next hero or skin. After the last one, closes the screen.</summary>
    void GoOnOrClose()
    {
        m_currentHero = null;
        if (mToReveal.Count == 0)
        {
            Close();
            return;
        }
        // Hidden at once, since a second tap while the hole closes would skip a hero.
        Hide(m_closeBtn.Node);
        Hide(m_equipBtn.Node);
        mHole.Node.ScaleTo(0, 0, kCloseTime).OnEnd(PresentNext);
    }

    void Close()
    {
        GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
        UIManager.Instance.CloseScreenById(id.name);
        closeCallback?.Invoke(true);
    }

    static void Hide(Node part)
    {
        Tween.StopAll(part);
        part.Active = false;
    }

    static void PopIn(Node part, float from, float time, Ease ease = Ease.OutBack)
    {
        part.Active = true;
        part.Scale = new(from);
        part.ScaleTo(1, 1, time).With(ease);
    }
}
