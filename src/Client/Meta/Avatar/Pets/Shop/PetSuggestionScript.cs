using QZ_MiniTasks;
using VelMora.Core;

namespace Client;

/// <summary>Suggests a pet that can use its powers in the coming match, in place of one that can't.</summary>
public sealed class PetSuggestionScript : PopUp
{
    [Field] Button mPetSwitchButton = null!;
    [Field] Button closeBtn = null!;
    [Field] PetUIController mCurrentPet = null!;
    [Field] PetUIController mNewPet = null!;

    PetData newPetData = null!;

    static IPetManager Pets => GameManager.GetInstance().PlayerPetManager!;

    public static void Open(PetData current, PetData proposed) =>
        UIManager.Instance.QueuePush(ScreenId.NewPetSuggestionPopUpId, new() { ["petData"] = current.Id, ["newPetData"] = proposed.Id });

    public override void OnSetup()
    {
        mPetSwitchButton.Tapped += Switch;
        closeBtn.Tapped += Close;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        newPetData = Pets.GetPet(data.Get<string>("newPetData"))!;
        mCurrentPet.Show(Pets.GetPet(data.Get<string>("petData")));
        mNewPet.Show(newPetData);
        mCurrentPet.PlayPetAnimation("sad", loop: true);
        mNewPet.PlayPetAnimation("happy_long", loop: true);
        // The popup is still drawn in front, but the screen below counts as the topmost one again, so that its hints can go on.
        UIManager.Instance.SetToBottomScreen(id);
    }

    public override void OnPop() => PopFinished();

    void Switch()
    {
        mPetSwitchButton.Interactable = false;
        GameManager.GetInstance().UpdatePet(newPetData.Id, look =>
        {
            if (look.Pet != newPetData.Id) ToastMessageHandler.ShowFailure();
            GameActionManager.PetShopUIAction.OnPetChange?.Invoke();
            if (this.IsAlive()) Close();
        });
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
