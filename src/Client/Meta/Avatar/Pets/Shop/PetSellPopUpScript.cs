using System.Globalization;
using Api;
using QZ_MiniTasks;
using VelMora.Core;

namespace Client;

/// <summary>Exchanges spare pets for pods, and offers to hatch the pods.</summary>
public sealed class PetSellPopUpScript : PopUp
{
    [Field] Button closeBtn = null!;
    [Field] Button cancleBtn = null!;
    [Field] Button confirmBtn = null!;
    [Field] Panel bg = null!;
    [Field] PetUIController mPet = null!;
    [Field] Label petNameTxt = null!;
    [Field] Panel mRarity = null!;
    [Field] Label petRarityTxt = null!;
    [Field] Label PetExchangeCountTxt = null!;
    [Field] Image RarityEggIcon = null!;
    [Field] Slider sellSilder = null!;
    [Field] Label maxCountToSell = null!;
    [Field] Label currentSellCount = null!;
    [Field] Label currentSellInfo = null!;
    [Field] Node exchangeCountObj = null!;
    [Field] Image mPod = null!;
    [Field] Label exchangeCountTxt = null!;

    PetData petData = null!;
    PodData? podData;
    string mMood = "";
    bool mIsBusy;

    static GameManager Game => GameManager.GetInstance();
    static IPetManager Pets => Game.PlayerPetManager!;

    int Count => (int)sellSilder.Value;

    public static void Open(PetData pet) => UIManager.Instance.QueuePush(ScreenId.PetSellPopUpId, new() { ["PetId"] = pet.Id });

    public override void OnSetup()
    {
        closeBtn.Tapped += Close;
        cancleBtn.Tapped += Close;
        confirmBtn.Tapped += OnConfirm;
        sellSilder.Changed += _ => OnDragEnd();
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        mIsBusy = false;
        // The popup always needs a pet, so it shows the first one if the id is unknown.
        petData = Pets.GetPet(data.Get<string>("PetId")) ?? Pets.GetAllPets()[0];
        podData = Pets.GetPodsForExchange(petData).FirstOrDefault();
        int owned = Pets.GetPlayerPetDetails(petData.Id)?.quantity ?? 0;
        bg.Color = IconManager.Instance.GetRairtyColor(petData.Rarity);
        petNameTxt.Text = Label.Escape(Pets.GetPlayerPetDetails(petData.Id)?.data?.name ?? "").ToUpperInvariant();
        mRarity.ShowRarity(petData.Rarity);
        petRarityTxt.Text = ScriptLocalization.Get(petData.Rarity.ToUpperInvariant());
        mPet.Show(petData);
        mMood = "";
        PetExchangeCountTxt.Text = $"x{podData?.GetExchangeData(petData)?.InputQuantity}";
        RarityEggIcon.Sprite = mPod.Sprite = podData?.BreedIcon;
        maxCountToSell.Text = $"{owned}X";
        sellSilder.Min = Math.Min(1, owned);
        sellSilder.Max = owned;
        sellSilder.SetSilently(Math.Min(owned, podData?.GetExchangeData(petData)?.InputQuantity ?? 1));
        Refresh();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Number of pods that the player gets for that many pets. Pets that are left over after the last full exchange don't count.</summary>
    public static int GetExchangePodVaule(PetData pet, PodData? pod, int count)
    {
        if (pod?.GetExchangeData(pet) is not { InputQuantity: > 0 } rate) return 0;
        int exchanges = count / rate.InputQuantity;
        return exchanges * rate.OutputQuantity;
    }

    void OnDragEnd() => Refresh();

    /// <summary>Updates the popup for the selected number of pets, and disables the button during a sale.</summary>
    void Refresh()
    {
        int pods = GetExchangePodVaule(petData, podData, Count);
        int petsPerExchange = podData?.GetExchangeData(petData)?.InputQuantity ?? 0;
        int sellable = petsPerExchange > 0 ? Count - Count % petsPerExchange : 0;
        bool isLastSold = sellable > 0 && sellable == (int)sellSilder.Max;
        SetMood(isLastSold ? "sad" : "happy");
        currentSellCount.Text = Count.ToString(CultureInfo.InvariantCulture);
        currentSellInfo.Text = pods > 0
            ? ScriptLocalization.Format("Are you sure want to sell {0}x of {1}", sellable, petData.Breed)
            : ScriptLocalization.Format("You need at least {0} {1}s to sell", petsPerExchange, petData.Breed);
        exchangeCountObj.Active = pods > 0;
        exchangeCountTxt.Text = $"x{pods}";
        confirmBtn.Interactable = pods > 0 && !mIsBusy;
    }

    void SetMood(string mood)
    {
        if (mood == mMood) return;
        mMood = mood;
        mPet.PlayPetAnimation(mood, loop: true);
    }

    void OnConfirm()
    {
        if (mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        mIsBusy = true;
        Refresh();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        // Pets beyond the last full exchange stay with the player.
        Pets.SellPet(petData.Id, Count, OnSold);
    }

    void OnSold(SoldItem? sold, List<PodRewardInfo>? pods)
    {
        UIManager.Instance.PopLoadingScreen();
        if (this.IsAlive()) Close();
        if (sold == null || pods == null)
        {
            // Maybe only the response was lost. The player's data tells how many pets are left.
            VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
            QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            return;
        }
        // If the player has just sold their last pet of this kind, it can no longer accompany them.
        if (!Pets.IsPetOwned(petData.Id) && Game.GetMyProfile().Avatar?.Pet == petData.Id)
            Game.UpdatePet(CustomizatonInfo.DefaultPetId, onPlayerAvatarChange: null);
        GameActionManager.PetShopUIAction.OnPetChange?.Invoke();
        GameActionManager.FilterSearchAction.OnFilterChange?.Invoke();
        List<PodData> toHatch = [.. pods.SelectMany(reward => Enumerable.Repeat(reward.podData, reward.quantity))];
        QZPopUpManager.Instance?.ShowGoodNews(
            ScriptLocalization.Format("You Got {0} New Pods For {1} {2}s", toHatch.Count, sold.Quantity, petData.Breed),
            () => PodHatchingScript.HatchPod(toHatch), QZ_UI_Screen_Strings.HATCH);
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
