using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>The cushion on the stage: the player's own pet is up and about there; before he has one, the theatre's cat sleeps on it.</summary>
public sealed class HomePet : Component
{
    const string kHappy = "happy";

    [Field] Skeleton mFigure = null!;
    [Field] string mCat = "";

    PetData? mPet;

    string Rests => mPet == null ? "sleep" : mFigure.ClipFor(mPet, "idle");

    protected override void OnEnabled()
    {
        PetShopUIAction.OnPetChange += Show;
        SDKActions.OnPlayerGameFetched += OnPlayerGameFetched;
        Show();
    }

    protected override void OnDisabled()
    {
        PetShopUIAction.OnPetChange -= Show;
        SDKActions.OnPlayerGameFetched -= OnPlayerGameFetched;
    }

    public void LookUp()
    {
        mFigure.Play(0, mFigure.ClipFor(mPet, kHappy), false);
        mFigure.Queue(0, Rests, true);
    }

    void OnPlayerGameFetched(VLPlayerGame record) => Show();

    void Show()
    {
        var pet = GameManager.GetInstance().PlayerPetManager?.GetCurrentEquippedPet() is { IsSupportedByClient: true } mine ? mine : null;
        if (pet == mPet) return;
        mPet = pet;
        mFigure.Skin = pet?.AddressableKey ?? mCat;
        mFigure.Play(0, Rests, true);
    }
}
