using System.Collections;
using Api;
using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;
using Rarity = Client.Rarity;

namespace QZ_UIScreens;

/// <summary>Base class for screens on which a wheel spins and then its prize is shown. Rarer prizes get more effects.</summary>
public abstract class PrizeScreen : PopUp
{
    const float kPauseOnWheel = 0.7f, kFlashTime = 0.6f, kDropTime = 0.35f, kDropHeight = 700, kButtonDelay = 0.5f, kRaysTurnTime = 40;

    [Field] Node mSpinning = null!;
    [Field] Node mWon = null!;
    [Field] Image egg_hatch_overlay = null!;
    [Field] Image bg = null!;
    [Field] Image mRays = null!;
    [Field] Image mDrum = null!;
    [Field] Image ImageObject = null!;
    [Field] Skeleton SkeletonObject = null!;
    [Field] Panel bgHeader = null!;
    [Field] Label rewardDecTxt = null!;
    [Field] Label petHeaderNameTxt = null!;
    [Field] Label petInfo_Txt = null!;
    [Field] Node mConfetti = null!;
    [Field] protected Button closeBtn = null!;
    [Field] protected Button mNext = null!;
    [Field] protected Button m_EquipBtn = null!;
    [Field] protected Button m_DuplicateConvertBtn = null!;
    [Field] protected Label ConvertCountTxt = null!;
    [Sound] string SpinOpenSound = "Wheel_Reveal";

    protected GameElement? Item { get; private set; }

    public override void OnSetup()
    {
        closeBtn.Tapped += Close;
        mNext.Tapped += Close;
        m_EquipBtn.WhenPressed(OnEquipButtonTap);
        m_DuplicateConvertBtn.Tapped += () =>
            QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_DuplicateConvertBtn.Node, AudioClipHandler.ClickDefault, OnDuplicateConvertBtnTapped);
    }

    public override void OnPop() => PopFinished();

    protected abstract void Close();
    protected abstract void OnEquipButtonTap();
    protected abstract void OnDuplicateConvertBtnTapped();

    /// <summary>Shows the buttons that apply to the prize.</summary>
    protected abstract void UpdateButtonInfo();

    /// <param name="hasSpun">True if a wheel has just spun. The winning piece is then visible for a moment longer.</param>
    protected IEnumerator ShowRewardUI(Reward reward, string rarity, bool hasSpun)
    {
        if (hasSpun) yield return Wait.Seconds(kPauseOnWheel);
        Item = GameElementManager.GetGameElementById(reward.ItemId);
        QZ_SoundManager.Instance.PlayBeside(SpinOpenSound);
        egg_hatch_overlay.Node.Active = true;
        egg_hatch_overlay.Alpha = 1;
        egg_hatch_overlay.FadeTo(0, kFlashTime).OnEnd(() => egg_hatch_overlay.Node.Active = false);
        mSpinning.Active = false;
        mWon.Active = true;
        // As on the wheel, free items look like common ones.
        ShowPrize(reward, rarity == Rarity.Free ? Rarity.Common : rarity);
        yield return Wait.Seconds(kButtonDelay);
        closeBtn.Node.Active = true;
        UpdateButtonInfo();
        // The equip button is in the same place.
        mNext.Node.Active = !m_EquipBtn.Node.Active;
    }

    protected void ShowError() => QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);

    void ShowPrize(Reward reward, string rarity)
    {
        bg.Color = IconManager.Instance.GetSpinnerRairtyColor(rarity);
        mRays.Node.TurnTo(360, kRaysTurnTime, wholeTurns: true).With(Ease.Linear).Loop(times: -1);
        mDrum.Sprite = Content.Get<Sprite>("podium_" + rarity);
        bgHeader.Tint(IconManager.Instance.GetSpinnerRairtyGredientColor(rarity), IconManager.Instance.GetRairtyHeaderColor(rarity));
        petHeaderNameTxt.Text = RewardLook.NameOf(reward).ToUpperInvariant();
        petInfo_Txt.Text = reward.IsCurrencyType() ? "" : ScriptLocalization.Get(Item?.Description);
        petInfo_Txt.Node.Parent!.Active = petInfo_Txt.Text != "";
        rewardDecTxt.Text = RewardLook.AmountOf(reward);
        InitItemIcon(reward);
        mConfetti.Active = Rarity.Parse(rarity) >= ItemRarity.Rare;
        if (Rarity.Parse(rarity) >= ItemRarity.Epic) QZ_SoundManager.Instance.PlayAudioClip("Crowd");
    }

    void InitItemIcon(Reward reward)
    {
        bool isShownOnFigure = InitItemSkeleton(Item?.Type);
        SkeletonObject.Node.Active = isShownOnFigure;
        ImageObject.Node.Active = !isShownOnFigure;
        ImageObject.Sprite = RewardLook.PictureOf(reward);
        Drop(isShownOnFigure ? SkeletonObject.Node : ImageObject.Node);
    }

    /// <summary>Shows a figure that wears the new skin or hat, or shows the new pet. Returns false for other prizes.</summary>
    bool InitItemSkeleton(string? type) => type switch
    {
        StoreItemType.Pet => SetPetSkeletonGraphic(),
        StoreItemType.Skin or StoreItemType.Hat => SetSkinHatSkeletonGraphic(),
        _ => false,
    };

    bool SetPetSkeletonGraphic()
    {
        if (GameManager.GetInstance().configData?.petConfigData.GetPet(Item!.Id) is not { } pet) return false;
        SkeletonObject.Skin = pet.AddressableKey;
        SkeletonObject.Data = Content.Get<SkeletonData>("pet");
        SkeletonObject.Play(track: 0, "idle", loop: true);
        return true;
    }

    bool SetSkinHatSkeletonGraphic()
    {
        if (CustomizationUtil.GetPartInfoForItemWithId(Item!.Id) is not { } part) return false;
        CustomizationUtil.UpdateDummyAvatar(SkeletonObject, part, "idle_store", loop: true);
        return true;
    }

    static void Drop(Node prize)
    {
        var position = prize.Position;
        prize.Position = position + new Vector2(0, kDropHeight);
        prize.MoveTo(x: null, position.Y, kDropTime).With(Ease.OutBounce);
    }

    /// <summary>Shows the equip button with a text, or hides it if the text is null.</summary>
    protected void ShowEquipButton(string? text)
    {
        m_EquipBtn.Node.Active = text != null;
        if (text != null) m_EquipBtn.Text = text;
    }

    /// <summary>Shows the equip button if the prize can be equipped and isn't yet.</summary>
    protected void ShowEquipButton()
    {
        bool canEquip = Item != null && Wearing.IsEquipped(Item) == false;
        ShowEquipButton(canEquip ? Wearing.WordFor(Item!) : null);
    }
}
