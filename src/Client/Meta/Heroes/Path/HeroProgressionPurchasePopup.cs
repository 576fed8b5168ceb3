using System.Collections;
using System.Globalization;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Describes and sells an upgrade of a hero, and celebrates the purchase.</summary>
public sealed class HeroProgressionPurchasePopup : PopUp
{
    const float kCountTime = 1, kLevelUpTime = 1.8f, kStarTime = 0.4f, kTipTime = 0.3f, kTipAngle = -100;
    /// <summary>Largest length, in characters, of numbers that tip over when the next one replaces them. Longer ones would cover too much.</summary>
    const int kMaxTippingLength = 4;
    const float kAutoCloseDelay = 0.7f;

    [Field] UpgradeStage mStage = null!;
    [Field] Node upgradeObject = null!;
    [Field] Label header = null!;
    [Field] Label upgradeType = null!;
    [Field] Label desc = null!;
    [Field] CustomButtonView closeBtn = null!;
    [Field] Node minorObject = null!;
    [Field] Label currentValue = null!;
    [Field] Label nextValue = null!;
    [Field] Node majorObject = null!;
    [Field] PlayerLevelWidget m_currentLevels = null!;
    [Field] PlayerLevelWidget m_nextLevels = null!;
    [Field] Slider m_progress = null!;
    [Field] Label m_progressTxt = null!;
    [Field] Image m_token = null!;
    [Field] Node lockObject = null!;
    [Field] Button m_purchaseBtnBg = null!;
    [Field] CustomButtonView purchaseBtn = null!;
    [Field] CrateTutorialObject m_purchaseTut = null!;
    [Field] CrateTutorialObject m_okTut = null!;
    [Field] Node successObject = null!;
    [Field] Label successmajorUpgradeTxt = null!;
    [Field] Label successcurrentValue = null!;
    /// <summary>The previous number, which tips over while the value counts up.</summary>
    [Field] Node mTipping = null!;
    [Field] Label mTipped = null!;
    [Field] CustomButtonView successCloseBtn = null!;
    [Field] Node m_LevelUpFxObj = null!;

    /// <summary>Ends the celebration of a new level with a tap, once its star is visible.</summary>
    [Field] Button mEnough = null!;
    [Field] PlayerLevelWidget m_newStar = null!;
    [Field] Label m_LevelTxt = null!;

    UpgradeTreeNodeData upgradeInfo = null!;
    IPlayerHero heroData = null!;
    HeroSkinData? skinData;
    Action? callback;
    string type = "";

    /// <summary>The level that a major upgrade leads to. Unused for other upgrades.</summary>
    int currentLevel;
    int tokenCost, availableTokens;
    float currentUpgradeValue, nextUpgradeValue;
    bool isUnlocked, isSuccess, isBuying, ftueRunning, isStarSeen;

    static GameManager Game => GameManager.GetInstance();

    /// <param name="row">The row of the upgrade path.</param>
    /// <param name="node">The upgrade to buy: the row's own, or an optional one beside it.</param>
    /// <param name="onBought">Called after a purchase, when the popup has closed.</param>
    public static void Open(UpgradeRow row, UpgradeTreeNodeData node, Action onBought)
    {
        // An optional upgrade can be bought once the player has the one beside it. It gets the index of the first row, for which there is no tutorial.
        bool isExtra = node != row.Node;
        UIManager.Instance.QueuePush(ScreenId.HeroProgressionPurchasePopupId, new()
        {
            ["upgrade"] = node,
            ["major"] = node.IsMajor, // The popup doesn't read this value, but asks the upgrade itself.
            ["unlock"] = isExtra ? row.IsClaimed : row.IsUnlocked,
            ["hero"] = row.Hero,
            ["level"] = row.Level,
            ["index"] = isExtra ? 0 : row.Index,
            ["icon"] = UpgradeSigns.GetItemSprite(node, row.Hero),
            ["skin"] = UpgradeSigns.SkinOf(node),
            ["callback"] = onBought,
        });
    }

    public override void OnSetup()
    {
        closeBtn.Init(text: "", AudioClipHandler.ClickNegative, OnCloseBtnClick);
        successCloseBtn.Init(QZ_UI_Screen_Strings.OK, AudioClipHandler.ClickPositive, OnSuccessButtonClick);
        purchaseBtn.Init(text: "", OnPurchaseButtonTap);
        mEnough.Tapped += EndLevelUp;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("upgrade", out UpgradeTreeNodeData? node);
        data.TryGet("hero", out IPlayerHero? hero);
        if (node is null || hero is null)
        {
            Close();
            return;
        }
        upgradeInfo = node;
        heroData = hero;
        type = UpgradeTexts.TypeOf(node);
        data.TryGet("unlock", out isUnlocked);
        data.TryGet("level", out currentLevel);
        data.TryGet("skin", out skinData);
        data.TryGet("callback", out callback);
        data.TryGet("icon", out Sprite? icon);
        data.TryGet("index", out int index);
        SetUpgradeUI(icon);
        SetTutorialIndex(index);
    }

    public override void OnPop() => PopFinished();

    /// <summary>Assigns the tutorial's steps for purchase and OK to the buttons, and continues the tutorial.</summary>
    void SetTutorialIndex(int index)
    {
        var (purchaseStep, okStep) = StepsAfter(HeroTutorial.StepOfRow(heroData, index));
        HeroTutorial.Mark(m_purchaseTut, purchaseStep);
        HeroTutorial.Mark(m_okTut, okStep);
        ftueRunning = purchaseStep is not null;
        if (ftueRunning) HeroTutorial.Continue();
    }

    /// <summary>The tutorial's steps for purchase and OK that follow the tap on a row; null if the row has no step.</summary>
    static (CrateTutorialSteps? Purchase, CrateTutorialSteps? Ok) StepsAfter(CrateTutorialSteps? rowStep) => rowStep switch
    {
        CrateTutorialSteps.HeroMinorUpgrade_1 => (CrateTutorialSteps.HeroMinorUpgradeButtonClick_1, CrateTutorialSteps.HeroMinorUpgradeSuccess_1),
        CrateTutorialSteps.HeroMinorUpgrade_2 => (CrateTutorialSteps.HeroMinorUpgradeButtonClick_2, CrateTutorialSteps.HeroMinorUpgradeSuccess_2),
        CrateTutorialSteps.HeroMinorUpgrade_3 => (CrateTutorialSteps.HeroMinorUpgradeButtonClick_3, CrateTutorialSteps.HeroMinorUpgradeSuccess_3),
        // The step in between, HeroMajorUpgradeCardInfo, is marked in the popup's template.
        CrateTutorialSteps.HeroMajorUpgrade => (CrateTutorialSteps.HeroMajorUpgradeButtonClick, CrateTutorialSteps.HeroMajorUpgradeSuccess),
        _ => (null, null),
    };

    /// <summary>Hides the close button while the tutorial guides the player.</summary>
    protected override void OnFrame() => closeBtn.Node.Active = !ftueRunning || CrateTutorial.AllowsOtherButtons;

    void SetUpgradeUI(Sprite? icon)
    {
        isSuccess = isBuying = isStarSeen = false;
        upgradeObject.Active = true;
        successObject.Active = m_LevelUpFxObj.Active = false;
        header.Text = UpgradeSigns.GetHeader(upgradeInfo, heroData);
        upgradeType.Text = GetUpgradeType();
        desc.Text = UpgradeTexts.Describe(upgradeInfo, heroData, skinData);
        mStage.Show(upgradeInfo, heroData, skinData, icon).Forget();
        lockObject.Active = !isUnlocked;
        majorObject.Active = upgradeInfo.IsMajor;
        if (upgradeInfo.IsMajor) SetMajorUpgradeData();
        SetUpgradeData();
        SetButton();
    }

    /// <summary>True if the player has enough tokens. Only new levels cost any.</summary>
    bool HasTokens => !upgradeInfo.IsMajor || availableTokens >= tokenCost;

    string GetUpgradeType()
    {
        if (upgradeInfo.FirstMod is { } mod) return $"<color=#8BE04E>{mod.Amount}</color> {ScriptLocalization.Get("UPGRADE")}";
        string? rarity = type == UpgradeSigns.Skin ? skinData?.SkinRarity : null;
        return ScriptLocalization.Get(rarity ?? type).ToUpperInvariant();
    }

    void SetMajorUpgradeData()
    {
        var config = heroData.Configuration;
        m_currentLevels.SetStarInfo(currentLevel - 1);
        m_nextLevels.SetStarInfo(currentLevel);
        tokenCost = (int)upgradeInfo.GetCurrentPrice(config.UnlockToken);
        // The tokens count towards the next level, and not towards those after it.
        bool isWithinReach = isUnlocked || currentLevel == config.Level + 1;
        availableTokens = isWithinReach ? Game.HeroManager!.CurrentHeroInventory!.GetAvailableHeroTokens(config.UnlockToken) : 0;
        HeroLook.ShowTokens(m_progress, m_progressTxt, availableTokens, tokenCost, isEnough: isUnlocked && HasTokens);
        m_token.Sprite = HeroLook.Token(config);
    }

    void SetUpgradeData()
    {
        int weapon = UpgradeTexts.WeaponOf(upgradeInfo);
        currentUpgradeValue = UpgradeTexts.GetUpgradeValue(type, heroData, weapon);
        nextUpgradeValue = Game.ProgressionManager!.GetNextUpgrade(heroData, upgradeInfo) is { } then
            ? UpgradeTexts.GetUpgradeValue(type, then, weapon)
            : currentUpgradeValue;
        UpdateUpgradeValue(currentUpgradeValue, nextUpgradeValue);
    }

    /// <summary>Shows the value before and after the upgrade, if it changes.</summary>
    void UpdateUpgradeValue(float currentVal, float nextVal)
    {
        minorObject.Active = nextVal != currentVal;
        currentValue.Text = UpgradeTexts.Write(type, currentVal);
        nextValue.Text = UpgradeTexts.Write(type, nextVal);
    }

    void SetButton()
    {
        m_purchaseBtnBg.Node.Active = isUnlocked;
        bool canPay = upgradeInfo.CurrentPrice <= PurchaseManager.Instance.GetWalletDetails(upgradeInfo.DefaultCurrencyType)
            && HasTokens;
        m_purchaseBtnBg.Style = canPay ? "good-ring" : "secondary";
        var coin = AssetBundleManager.Instance.GetCurrencySprite(upgradeInfo.DefaultCurrencyType);
        m_purchaseBtnBg.ShowPrice(upgradeInfo.CurrentPrice.ToString(CultureInfo.InvariantCulture), coin, "UPGRADE");
    }

    void OnPurchaseButtonTap()
    {
        if (isBuying || isSuccess || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        isBuying = true;
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_purchaseBtnBg.Node, AudioClipHandler.UpgradeTier, () =>
        {
            UIManager.Instance.PushLoadingScreen(isScene: false);
            Game.ProgressionManager!.PurchaseService.Purchase(upgradeInfo, heroData.BaseId, upgradeInfo.DefaultCurrencyType, OnPurchaseComplete);
        });
    }

    void OnPurchaseComplete(PurchaseResponse response)
    {
        // An earlier purchase of this upgrade is still in progress, and will close the loading screen.
        if (response.PurchaseStatus == PurchaseStatus.Started) return;
        UIManager.Instance.PopLoadingScreen();
        if (!this.IsAlive()) return;
        isBuying = false;
        if (response.IsSuccess)
        {
            SetSuccessUI();
            return;
        }
        bool lacksTokens = !HasTokens && response.FailureReason == VLPurchaseFailureReason.InsufficientFunds;
        if (lacksTokens)
        {
            bool isCrateOffered = MissingTokens.CheckForCratePopup(heroData);
            if (!isCrateOffered) MissingTokens.ShowAlert();
        }
        else
        {
            PurchaseUIController.Explain(response, upgradeInfo.DefaultCurrencyType);
        }
        Close();
    }

    void SetSuccessUI()
    {
        isSuccess = true;
        QZ_SoundManager.Instance.PlayAudioClip(UpgradeTexts.IsOfWeapon(type) ? AudioClipHandler.WeaponUpgrade : AudioClipHandler.HeroUpgrade);
        upgradeObject.Active = false;
        successObject.Active = true;
        successmajorUpgradeTxt.Text = header.Text;
        // Only a value that changes is shown, and counts up.
        successcurrentValue.Node.Active = minorObject.Active;
        successcurrentValue.Text = currentValue.Text;
        mTipping.Active = false;
        Run(Celebrate());
        if (ftueRunning) HeroTutorial.Continue();
        if (skinData is not null) Game.SkinManager!.Inventory.EquipSkin(heroData.BaseId, skinData, callback: null);
    }

    IEnumerator Celebrate()
    {
        yield return mStage.TryOut();
        mStage.PlayUpgradeSpineAnimation();
        if (successcurrentValue.Node.Active) yield return Counter();
        if (upgradeInfo.IsMajor || ftueRunning) yield break;
        // Minor upgrades are often bought in a row, so they don't need a tap on OK.
        yield return Wait.Seconds(kAutoCloseDelay);
        OnSuccessButtonClick();
    }

    IEnumerator Counter()
    {
        successcurrentValue.Color = Color.Parse("#8BE04E")!.Value;
        string shown = successcurrentValue.Text;
        double begin = Clock.Now;
        while (Clock.Now < begin + kCountTime)
        {
            float elapsed = (float)(Clock.Now - begin);
            float value = currentUpgradeValue + (nextUpgradeValue - currentUpgradeValue) * elapsed / kCountTime;
            // All values except ranges are whole numbers.
            if (type != "IGW-RNG") value = (int)value;
            string text = UpgradeTexts.Write(type, value);
            ShowCounted(shown, text);
            shown = text;
            yield return null;
        }
        ShowCounted(shown, UpgradeTexts.Write(type, nextUpgradeValue));
        successcurrentValue.Color = Color.White;
    }

    /// <summary>Shows the next number while the value counts up. The previous one tips over, unless it is long or another one is still tipping.</summary>
    void ShowCounted(string before, string now)
    {
        if (now == before) return;
        QZ_SoundManager.Instance.PlayBeside("Count_Tick");
        successcurrentValue.Text = now;
        if (mTipping.Active || before.Length > kMaxTippingLength) return;
        mTipped.Text = before;
        mTipping.Angle = 0;
        mTipping.Active = true;
        mTipping.TurnTo(kTipAngle, kTipTime).With(Ease.InQuad).OnEnd(() => mTipping.Active = false);
        successcurrentValue.Node.Scale = new(1, 0);
        successcurrentValue.Node.ScaleTo(1, 1, kTipTime).With(Ease.OutBack);
    }

    void OnSuccessButtonClick()
    {
        if (!isSuccess) return;
        isSuccess = false;
        if (upgradeInfo.IsMajor) LevelUpUI();
        else End();
    }

    /// <summary>Celebrates the new level by showing its star.</summary>
    void LevelUpUI()
    {
        StopRoutines();
        successObject.Active = false;
        m_LevelUpFxObj.Active = true;
        m_LevelTxt.Text = ScriptLocalization.Format("LEVEL {0}!", currentLevel);
        Run(PlayLevelUpFx());
    }

    IEnumerator PlayLevelUpFx()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.GoldenPass);
        m_newStar.SetStarInfo(currentLevel - 1);
        m_newStar.Node.Scale = Vector2.One;
        yield return m_newStar.Node.ScaleTo(0, 1, kStarTime / 2);
        m_newStar.SetStarInfo(currentLevel);
        m_newStar.Node.Scale = new(2);
        yield return m_newStar.Node.ScaleTo(1, 1, kStarTime).With(Ease.OutBounce);
        isStarSeen = true;
        yield return Wait.Seconds(kLevelUpTime);
        EndLevelUp();
    }

    void EndLevelUp()
    {
        if (!isStarSeen) return;
        isStarSeen = false;
        StopRoutines();
        End();
    }

    void End()
    {
        Close();
        callback?.Invoke();
    }

    /// <summary>Called for the close button and the back key. After a purchase, the back key continues or ends the celebration.</summary>
    void OnCloseBtnClick()
    {
        if (successObject.Active) OnSuccessButtonClick();
        else if (m_LevelUpFxObj.Active) EndLevelUp();
        else if (upgradeObject.Active && !isBuying) Close();
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
