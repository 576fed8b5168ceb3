using System.Globalization;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Shows the stats of a hero and the hero's weapons, and sells the next level.</summary>
public sealed class HeroUpgradePopupScript : PopUp
{
    [Field] Label mHeader = null!;
    [Field] Skeleton mFigure = null!, mHelper = null!;
    [Field] Image mHeroPicture = null!, mWeaponPicture = null!, mSuperPicture = null!;
    [Field] Node mHeroStats = null!;
    [Field] Label mWeaponName = null!;
    [Field] Node mWeaponStats = null!;
    [Field] Node mAimStats = null!;
    [Field] Label mSuperName = null!;
    [Field] Node mSuperLock = null!;
    [Field] FadeGroup mSuperGroup = null!;
    [Field] Node mSuperStats = null!;
    [Field] Template mLine = null!;
    [Field] PlayerLevelWidget mStars = null!;

    /// <summary>An arrow, shown if the player has enough tokens for the next level.</summary>
    [Field] Node mRising = null!;

    /// <summary>The helper with a pump, shown if the hero is unlocked and has a next level.</summary>
    [Field] Node mPump = null!;

    /// <summary>The price on the button, shown if the next level is unlocked. Until then, the button leads to the upgrades before it.</summary>
    [Field] Node mPriced = null!;
    [Field] Label mPrice = null!;

    /// <summary>Icon and name of what the next level brings.</summary>
    [Field] AmountView mBrings = null!;
    [Field] Button mUpgradeBg = null!;
    [Field] CustomButtonView mUpgradeBtn = null!;
    [Field] CustomButtonView mCloseBtn = null!;

    IPlayerHero m_starInfo = null!;
    IPlayerHero? m_nextLevelToUpgrade;
    UpgradeTreeNodeData? progressionConfig;
    Action? callback;
    bool isSufficentToken, isNextLevelUnlocked, isUpgradeInProgress;

    static GameManager Game => GameManager.GetInstance();

    /// <param name="onUpgraded">Called after the next level was bought.</param>
    public static void Open(IPlayerHero hero, Action onUpgraded) =>
        UIManager.Instance.QueuePush(ScreenId.HeroUpgradePopupId, new() { ["star"] = hero, ["callback"] = onUpgraded });

    public override void OnSetup()
    {
        mCloseBtn.Init(text: "", AudioClipHandler.ClickDefault, Close);
        mUpgradeBtn.Init(text: "", AudioClipHandler.ClickDefault, OnUpgradeTap);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        callback = data.TryGet("callback", out Action? done) ? done : null;
        var hero = data.TryGet("star", out IPlayerHero? star) ? star : Game.CurrentHero;
        if (hero is null) return;
        m_starInfo = hero;
        SetUpgradeUI();
    }

    public override void OnPop() => PopFinished();

    void SetUpgradeUI()
    {
        isUpgradeInProgress = false;
        var config = m_starInfo.Configuration;
        bool isHeroUnlocked = Game.HeroManager!.CurrentHeroInventory!.IsHeroUnlocked(config);
        FindNextLevel(isHeroUnlocked);
        mHeader.Text = config.HeroName.ToUpperInvariant();
        ShowValues(isSufficentToken ? m_nextLevelToUpgrade : null);
        mStars.SetStarInfo((m_nextLevelToUpgrade ?? m_starInfo).Configuration.Level);
        mPump.Active = mUpgradeBtn.Node.Active = progressionConfig is not null && isHeroUnlocked;
        mRising.Active = mPump.Active && isSufficentToken;
        mHelper.Play(track: 0, mRising.Active ? "idle_victory" : "idle", loop: true);
        ShowFigure(m_starInfo).Forget();
        if (progressionConfig is not null) ShowNextLevel(progressionConfig);
    }

    /// <summary>Finds the hero's next level. Also checks whether the player has enough tokens for it, and whether it is unlocked.</summary>
    void FindNextLevel(bool isHeroUnlocked)
    {
        isSufficentToken = isNextLevelUnlocked = false;
        var progression = Game.ProgressionManager!;
        m_nextLevelToUpgrade = progression.GetNextUpgrade(m_starInfo.BaseId);
        progressionConfig = m_nextLevelToUpgrade is { } next ? progression.GetTreeNodeForHeroLevel(m_starInfo.BaseId, next.Configuration.Id) : null;
        if (progressionConfig is not { } node || !isHeroUnlocked) return;
        // This checks only the hero's tokens. ShowNextLevel checks the price in gold or gems.
        isSufficentToken = progression.CanUpgrade(m_starInfo.BaseId, checkCurrency: true);
        // IsUnLocked is set only for the upgrades on the hero's path, so the level is looked up there.
        var onPath = progression.GetProgressionPath(m_starInfo.BaseId)?.Nodes.Find(step => step!.Value.Id == node.Id);
        isNextLevelUnlocked = onPath is not null && progression.IsUpgradeUnlocked(onPath.Value, m_starInfo.BaseId);
    }

    /// <summary>Shows what the next level brings, and its price on the button.</summary>
    void ShowNextLevel(UpgradeTreeNodeData node)
    {
        string brings = UpgradeSigns.GetHeader(node, m_starInfo);
        // Percentages are left out here: each is shown beside the stat that it increases, once the player has enough tokens.
        if (node.FirstMod is { IsNumberType: true } mod) brings += " " + mod.Amount;
        mBrings.Show(UpgradeSigns.GetItemSprite(node, m_starInfo), brings);
        bool isSufficentCurrrency = node.CurrentPrice <= PurchaseManager.Instance.GetWalletDetails(node.DefaultCurrencyType);
        bool canBuy = isSufficentCurrrency && isSufficentToken && isNextLevelUnlocked;
        mUpgradeBg.Style = canBuy ? "good-ring" : "secondary";
        mPriced.Active = isNextLevelUnlocked;
        mPrice.Text = node.CurrentPrice.ToString(CultureInfo.InvariantCulture);
        mUpgradeBg.Text = isNextLevelUnlocked ? "" : ScriptLocalization.Get("UPGRADES");
    }

    async Task ShowFigure(IPlayerHero hero)
    {
        mHeroPicture.Sprite = IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, isProfile: true);
        if (hero.HeroAvatar is not { } look) return;
        var skeleton = await AvatarManager.Instance.GetSkeletonAssetByKey(look.SkeletonId).For(this);
        if (skeleton is null) return;
        mFigure.Skin = look.GetSkinName(isPrimary: true);
        mFigure.Data = skeleton;
        mFigure.Node.Active = true;
    }

    void ShowValues(IPlayerHero? next)
    {
        Node[] lists = [mHeroStats, mWeaponStats, mAimStats, mSuperStats];
        foreach (var list in lists)
            foreach (var line in list.Children) line.Destroy();
        var now = m_starInfo.CharacterStats;
        var then = next?.CharacterStats;
        // Some stats never show what the next level adds. Their gain is always 0.
        Add(mHeroStats, "stat_health", "HEALTH", Whole(now, StatId.HEALTH), Gain(now, then, StatId.HEALTH));
        Add(mHeroStats, "stat_regen", "REGEN", Whole(now, StatId.HEALTHREGEN), Gain(now, then, StatId.HEALTHREGEN));
        Add(mHeroStats, "stat_speed", "SPEED", Whole(now, StatId.SPEED), gain: 0);
        Add(mHeroStats, "stat_power_up", "POWER-UPS", Decimal(now.GetStat(StatId.ABILITYTIMER).Value / 1000, " s"), Gain(now, then, StatId.ABILITYTIMER));
        ShowWeapon(mWeaponName, mWeaponPicture, mWeaponStats, Gun.PrimarySlot, next);
        ShowWeapon(mSuperName, mSuperPicture, mSuperStats, Gun.SuperSlot, next);
        bool isOwned = m_starInfo.GetWeaponEquipment(Gun.SuperSlot).IsOwned;
        mSuperLock.Active = !isOwned;
        mSuperGroup.Alpha = isOwned ? 1 : 0.6f;
        mSuperPicture.Material = HeroLook.LockedIf(!isOwned);
    }

    void ShowWeapon(Label name, Image image, Node list, int slot, IPlayerHero? next)
    {
        var gun = m_starInfo.GetWeaponEquipment(slot);
        name.Text = ScriptLocalization.Get(gun.Name).ToUpperInvariant();
        image.Sprite = IconManager.Instance.GetIconSprite(gun.Image);
        if (gun.WeaponStats is not { } now) return;
        var then = next?.GetWeaponEquipment(slot).WeaponStats;
        float timeBetweenUses = now.GetStat(StatId.TIME_BETWEEN_USE).Value;
        // The range is the speed of the bullets times their lifetime. In their file, a speed of 10 stands for one metre per second.
        float rangeInMetres = now.GetStat(StatId.RANGE).Value / 10;
        const string rangeUpgrade = "IGW-RNG";
        Add(list, "stat_damage", "DAMAGE", $"{HeroLook.Shots(gun)} x {Whole(now, StatId.DAMAGE)}", Gain(now, then, StatId.DAMAGE));
        Add(list, "stat_range", "RANGE", UpgradeTexts.Write(rangeUpgrade, rangeInMetres), Gain(now, then, StatId.RANGE));
        // The rate is shown as uses of the weapon in 100 seconds.
        Add(list, "stat_ammo", "FIRE RATE", timeBetweenUses > 0 ? HeroLook.Number(100 / timeBetweenUses) : "-", gain: 0);
        Add(list, "stat_reload", "RELOAD", Decimal(now.GetStat(StatId.RELOADTIME).Value, " s"), gain: 0);
        if (slot != Gun.PrimarySlot) return;
        Add(mAimStats, "crosshair", "AUTO AIM", Decimal(now.GetStat(StatId.SCAN_RADIUS).Value, " m"), Gain(now, then, StatId.SCAN_RADIUS));
        Add(mAimStats, "stat_speed", "SHOT SPEED", Whole(now, StatId.SPEED), gain: 0);
        Add(mAimStats, "stat_ammo", "MAGAZINE", Whole(now, StatId.MAG_SIZE), gain: 0);
        Add(mAimStats, "stat_duration", "PER SHOT", Whole(now, StatId.AMMO_PER_SHOT), gain: 0);
    }

    void Add(Node list, string icon, string term, string value, int gain) => mLine.Make(list).Get<HeroStatLine>()!.Show(icon, term, value, gain);

    static string Whole(IItemStats stats, string id) => HeroLook.Number(stats.GetStat(id).Value);
    static string Decimal(float value, string unit) => value.ToString("0.0", CultureInfo.InvariantCulture) + unit;

    static int Gain(IItemStats now, IItemStats? then, string id) => then is null ? 0 : HeroLook.Gain(now.GetStat(id).Value, then.GetStat(id).Value);

    void OnUpgradeTap()
    {
        if (isUpgradeInProgress || progressionConfig is not { } node) return;
        if (!isNextLevelUnlocked)
        {
            // The player has to buy the upgrades before it first.
            Close();
            HeroProgressionScreen.Open(m_starInfo);
            return;
        }
        if (!isSufficentToken)
        {
            MissingTokens.ShowAlert(Close);
            return;
        }
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        isUpgradeInProgress = true;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        Game.ProgressionManager!.PurchaseService.Purchase(node, m_starInfo.BaseId, node.DefaultCurrencyType, response => OnPurchased(node, response));
    }

    void OnPurchased(UpgradeTreeNodeData node, PurchaseResponse response)
    {
        // An earlier purchase of this level is still in progress, and will close the loading screen.
        if (response.PurchaseStatus == PurchaseStatus.Started) return;
        UIManager.Instance.PopLoadingScreen();
        if (!this.IsAlive())
        {
            // The screen below still shows the old level.
            if (response.IsSuccess) GameActionManager.StarInfoScreen.UpdateStar?.Invoke();
            return;
        }
        isUpgradeInProgress = false;
        if (!response.IsSuccess)
        {
            PurchaseUIController.Explain(response, node.DefaultCurrencyType);
            return;
        }
        Close();
        if (UpgradeSigns.SkinOf(node) is { } skin) CharacterRevealScreen.Open([skin.Id], _ => callback?.Invoke());
        else callback?.Invoke();
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
