using System.Collections;
using Api;
using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;
using Rarity = Client.Rarity;

namespace QZ_UIScreens;

/// <summary>A stage on which a wheel turns, and then what it has won: rarer prizes are louder.</summary>
public abstract class PrizeScreen : PopUp
{
    const float kHold = 0.7f, kFlash = 0.6f, kDrop = 0.35f, kHeight = 700, kBeforeButtons = 0.5f, kTurn = 40;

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

    /// <summary>The buttons that this prize has.</summary>
    protected abstract void UpdateButtonInfo();

    /// <param name="hasSpun">Lets the winning piece shine for a moment.</param>
    protected IEnumerator ShowRewardUI(Reward reward, string rarity, bool hasSpun)
    {
        if (hasSpun) yield return Wait.Seconds(kHold);
        Item = GameElementManager.GetGameElementById(reward.ItemId);
        QZ_SoundManager.Instance.PlayBeside(SpinOpenSound);
        (egg_hatch_overlay.Node.Active, egg_hatch_overlay.Alpha) = (true, 1);
        egg_hatch_overlay.FadeTo(0, kFlash).OnEnd(() => egg_hatch_overlay.Node.Active = false);
        (mSpinning.Active, mWon.Active) = (false, true);
        ShowPrize(reward, rarity == Rarity.Free ? Rarity.Common : rarity);
        yield return Wait.Seconds(kBeforeButtons);
        closeBtn.Node.Active = true;
        UpdateButtonInfo();
        // what can be worn has its own button there
        mNext.Node.Active = !m_EquipBtn.Node.Active;
    }

    protected void ShowError() => QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);

    void ShowPrize(Reward reward, string rarity)
    {
        bg.Color = IconManager.Instance.GetSpinnerRairtyColor(rarity);
        mRays.Node.TurnTo(360, kTurn, wholeTurns: true).With(Ease.Linear).Loop(-1);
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
        SkeletonObject.Node.Active = InitItemSkeleton(Item?.Type);
        ImageObject.Node.Active = !SkeletonObject.Node.Active;
        ImageObject.Sprite = RewardLook.PictureOf(reward);
        Drop(SkeletonObject.Node.Active ? SkeletonObject.Node : ImageObject.Node);
    }

    /// <summary>What is worn is shown on a figure, a pet as itself; all else has no figure.</summary>
    bool InitItemSkeleton(string? type) => type switch
    {
        StoreItemType.Pet => SetPetSkeletonGraphic(),
        StoreItemType.Skin or StoreItemType.Hat => SetSkinHatSkeletonGraphic(),
        _ => false,
    };

    bool SetPetSkeletonGraphic()
    {
        if (GameManager.GetInstance().configData?.petConfigData.GetPet(Item!.Id) is not { } pet) return false;
        (SkeletonObject.Skin, SkeletonObject.Data) = (pet.AddressableKey, Content.Get<SkeletonData>("pet"));
        SkeletonObject.Play(0, "idle", true);
        return true;
    }

    bool SetSkinHatSkeletonGraphic()
    {
        if (CustomizationUtil.GetPartInfoForItemWithId(Item!.Id) is not { } part) return false;
        CustomizationUtil.UpdateDummyAvatar(SkeletonObject, part, "idle_store", true);
        return true;
    }

    static void Drop(Node prize)
    {
        var place = prize.Position;
        prize.Position = place + new Vector2(0, kHeight);
        prize.MoveTo(null, place.Y, kDrop).With(Ease.OutBounce);
    }

    /// <summary>The word on the equip button, or none when there is nothing to put on.</summary>
    protected void ShowEquipButton(string? text)
    {
        m_EquipBtn.Node.Active = text != null;
        if (text != null) m_EquipBtn.Text = text;
    }

    protected void ShowEquipButton() => ShowEquipButton(Item != null && Wearing.IsEquipped(Item) == false ? Wearing.WordFor(Item) : null);
}
