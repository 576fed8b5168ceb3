using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>The pet on the home screen: the player's own or, if there is none, a sleeping cat.</summary>
public sealed class HomePet : Component
{
    const string kHappy = "happy";

    [Field] Skeleton mFigure = null!;
    [Field] string mCat = "";

    PetData? mPet;

    string RestingClip => mPet == null ? "sleep" : mFigure.ClipFor(mPet, "idle");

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

    public void PlayHappy()
    {
        mFigure.Play(track: 0, mFigure.ClipFor(mPet, kHappy), loop: false);
        mFigure.Queue(track: 0, RestingClip, loop: true);
    }

    void OnPlayerGameFetched(VLPlayerGame _) => Show();

    void Show()
    {
        var pet = GameManager.GetInstance().PlayerPetManager?.GetCurrentEquippedPet();
        if (pet is { IsSupportedByClient: false }) pet = null;
        // At first, a player without a pet needs no change: the template already shows the sleeping cat.
        if (pet == mPet) return;
        mPet = pet;
        mFigure.Skin = pet?.AddressableKey ?? mCat;
        mFigure.Play(track: 0, RestingClip, loop: true);
    }
}
