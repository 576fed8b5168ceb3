using System.Collections;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>A newcomer bursts through the gift paper; the jury shows its cards.</summary>
public sealed class CharacterRevealScreen : PopUp
{
    const float kBulge = 0.22f, kTear = 0.25f, kJump = 0.35f, kSlam = 0.2f, kNext = 0.1f,
        kBeforeJury = 0.2f, kBeforeButtons = 0.4f, kClose = 0.2f, kFigure = 1.4f;
    const int kBulges = 3;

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

    readonly List<string> hero = [];
    HeroSkinData? m_skinData;
    IHeroConfig? m_currentHero;
    Action<bool>? closeCallback;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>New heroes and skins step through the paper, one after the other.</summary>
    public static void Open(List<string> newcomers, Action<bool>? onClosed = null) =>
        UIManager.Instance.QueuePush(ScreenId.CharacterRevealScreenId, new() { ["NewHero"] = newcomers, ["callback"] = onClosed });

    public override void OnSetup()
    {
        m_closeBtn.Init("", AudioClipHandler.ClickBack, CloseTapped);
        m_equipBtn.Init(ScriptLocalization.Get("EQUIP"), AudioClipHandler.ClickEquip, OnEquip);
    }

    public override void OnPush(Data data)
    {
        hero.Clear();
        if (data.TryGet("NewHero", out List<string>? newcomers) && newcomers is not null) hero.AddRange(newcomers);
        if (hero.Count == 0 && Game.CurrentHero is { } mine) hero.Add(mine.BaseId);
        closeCallback = data.TryGet("callback", out Action<bool>? callback) ? callback : null;
        RevealNext();
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    void RevealNext()
    {
        string newcomer = hero[0];
        hero.RemoveAt(0);
        m_skinData = Game.SkinManager?.Configuration.GetSkin(newcomer);
        m_currentHero = Game.HeroManager?.BuildHeroConfigWithBaseId(m_skinData?.BaseHeroId ?? newcomer);
        if (m_currentHero is null)
        {
            CloseTapped();
            return;
        }
        LogUnlock(m_currentHero);
        mHole.Sprite = Content.Get<Sprite>("reveal_hole_" + HeroLook.Key(m_currentHero.ItemRarity));
        mRays.Color = IconManager.Instance.GetCharacterColorInfo(m_currentHero.ItemRarity).RayColor with { A = mRays.Alpha };
        m_nameTxt.Text = (m_skinData is null ? m_currentHero.HeroName : ScriptLocalization.Get(m_skinData.Name)).ToUpperInvariant();
        m_descriptionTxt.Text = $"\"{ScriptLocalization.Get(m_currentHero.BaseHeroData.Taunt).ToUpperInvariant()}\"";
        m_classIcon.Sprite = IconManager.Instance.GetHeroTypeIcon((int)m_currentHero.HeroClass);
        m_classTxt.Text = ScriptLocalization.Get(m_currentHero.HeroClass.ToString()).ToUpperInvariant();
        m_infoTxt.Text = ScriptLocalization.Get(m_skinData is null ? "NEW HERO" : "NEW SKIN");
        StopRoutines();
        Run(Play(m_currentHero));
    }

    static void LogUnlock(IHeroConfig newcomer)
    {
        if (Game.HeroManager?.BuildPlayerHero(newcomer, null) is { } built)
            Tarsel.Analytics.GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("heroUnlock",
                Game.HeroManager.GetAnalyticsParametersForHero(built, includeStats: true));
    }

    IEnumerator Play(IHeroConfig newcomer)
    {
        foreach (var part in (Node[])[mHole.Node, mFigure, m_nameTxt.Node, mTag, mBubble, mInfo, m_closeBtn.Node, m_equipBtn.Node, .. mJury]) Hide(part);
        mConfetti.Active = false;
        yield return Dress(newcomer);
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.HeroReveal);
        for (int i = 0; i < kBulges; i++) yield return mPaper.ScaleTo(1.03f + 0.02f * i, 1.03f + 0.02f * i, kBulge / 2).Loop(2, LoopKind.Back);
        Grow(mHole.Node, 0.1f, kTear);
        Grow(mFigure, 0.6f, kJump);
        PlayIntro();
        mConfetti.Active = true;
        yield return Wait.Seconds(kJump);
        Grow(m_nameTxt.Node, 1.4f, kSlam, Ease.InQuad);
        yield return Wait.Seconds(kNext);
        Grow(mTag, 0, kSlam);
        yield return Wait.Seconds(kNext);
        Grow(mBubble, 0, kSlam);
        yield return Wait.Seconds(kBeforeJury);
        foreach (var juror in mJury)
        {
            Grow(juror, 0.3f, kSlam);
            QZ_SoundManager.Instance.PlayBeside("Card_Flip");
            yield return Wait.Seconds(kNext);
        }
        yield return Wait.Seconds(kBeforeButtons);
        Grow(mInfo, 0, kSlam);
        Grow(m_closeBtn.Node, 0, kSlam);
        if (!IsWorn(newcomer)) Grow(m_equipBtn.Node, 0, kSlam);
    }

    /// <summary>Without a figure the screen can still be left.</summary>
    async Task Dress(IHeroConfig newcomer)
    {
        var look = new HeroAvatar(newcomer.BaseHeroData, m_skinData);
        if (await AvatarManager.Instance.GetSkeletonAssetByKey(look.SkeletonId) is not { } skeleton || !this.IsAlive()) return;
        mSkeleton.Node.Scale = new(newcomer.HeroScale * kFigure);
        mSkeleton.Skin = look.DefaultSkinName;
        mSkeleton.Data = skeleton;
    }

    void PlayIntro()
    {
        if (mSkeleton.Data?.Has(m_introAnime) != true)
        {
            mSkeleton.Play(0, m_idleAnime, true);
            return;
        }
        mSkeleton.Play(0, m_introAnime, false);
        mSkeleton.Queue(0, m_idleAnime, true);
    }

    bool IsWorn(IHeroConfig newcomer) =>
        Game.HeroManager!.CurrentHeroInventory!.IsHeroEquipped(newcomer.BaseId)
            && (m_skinData is null || Game.SkinManager!.Inventory.IsSkinEquipped(m_skinData));

    void OnEquip()
    {
        if (m_currentHero is not { } newcomer || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        var skin = m_skinData;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        // he has the level that the player's record says, not the first
        var config = Game.ProgressionManager?.GetCurrentUpgradeLevel(newcomer.BaseId)?.Configuration ?? newcomer;
        Game.HeroManager!.CurrentHeroInventory!.EquipHero(config, isDone =>
        {
            if (!isDone) TellRefusal();
            else if (skin is null) OnEquipped(newcomer);
            else Game.SkinManager!.Inventory.EquipSkin(newcomer.BaseId, skin, isWorn =>
            {
                if (isWorn) OnEquipped(newcomer);
                else TellRefusal();
            });
        });
    }

    static void TellRefusal()
    {
        UIManager.Instance.PopLoadingScreen();
        QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }

    /// <summary>The player may have gone on to the next newcomer before the answer came.</summary>
    void OnEquipped(IHeroConfig newcomer)
    {
        UIManager.Instance.PopLoadingScreen();
        if (!this.IsAlive()) return;
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        GameActionManager.StarInfoScreen.UpdateStar?.Invoke();
        if (m_currentHero == newcomer) CloseTapped();
    }

    void CloseTapped()
    {
        m_currentHero = null;
        if (hero.Count > 0)
        {
            // a second tap while the hole closes would skip a newcomer
            Hide(m_closeBtn.Node);
            Hide(m_equipBtn.Node);
            mHole.Node.ScaleTo(0, 0, kClose).OnEnd(RevealNext);
            return;
        }
        GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
        UIManager.Instance.CloseScreenById(id.name);
        closeCallback?.Invoke(true);
    }

    static void Hide(Node part)
    {
        Tween.StopAll(part);
        part.Active = false;
    }

    static void Grow(Node part, float from, float time, Ease ease = Ease.OutBack)
    {
        part.Active = true;
        part.Scale = new(from);
        part.ScaleTo(1, 1, time).With(ease);
    }
}
