using Api;
using Protocol.Rooms;

namespace Client;

/// <summary>Lists, hatches, names and sells the player's pets.</summary>
public interface IPetManager
{
    /// <summary>Counts what happens with pets, for missions.</summary>
    PetDataTracker DataTracker { get; }

    /// <param name="callback">Receives the pets that were sold and the pods that the player got for them. Both are null if the sale failed.</param>
    void SellPet(string petId, int quantity, Action<SoldItem?, List<PodRewardInfo>?> callback);
    void HatchPetPod(PodData pod, Action<VLAPIResponse<IEnumerable<PlayerPetDetails>>> callback);
    void SetCustomPetInfo(string petId, CustomPetInfo petInfo, Action<VLAPIResponse<VLPlayerGame>> callback);
    bool IsPetEquipped(string itemId);
    bool IsPetOwned(string itemId);
    PlayerPetDetails? GetPlayerPetDetails(string itemId);
    List<PodData> GetAllPods();
    List<PetData> GetAllPets();

    /// <param name="type">The species; <see cref="PetType.None"/> for all.</param>
    List<PetData> GetAllPetsBasedOnSpeices(PetType type);
    List<PodData> GetPodsForExchange(PetData petData);
    PetData? GetPet(string? petId);
    PodData? GetPodData(string? podId);

    /// <param name="rarity">If empty, pets of all rarities are returned.</param>
    List<PetData> GetAllOwnedPets(string rarity);

    /// <summary>Returns a random pet of a species; null if there is none.</summary>
    /// <param name="type">The species; <see cref="PetType.All"/> for any.</param>
    PetData? GetRandomPet(PetType type);
    PetData? GetCurrentEquippedPet();

    /// <summary>
    /// Strengths of all powers for pets of the same rarity, by the number of the game mode; null if none are known. The pet itself may lack some powers.
    /// </summary>
    Dictionary<string, PowerInfo>? GetPowerInfo(PetData? petData);

    /// <summary>Strengths of all powers for pets of a rarity, by the number of the game mode; null if none are known.</summary>
    Dictionary<string, PowerInfo>? GetPowerInfo(string rarity);

    /// <summary>How strong a power of the pet is; 0 if the pet lacks it or can't use it in that mode.</summary>
    float GetPetPowerUpBasedOnType(PetPowerType type, PetData? petData, GameMode gameMode);
    ActivePetPower GetActivePowerType(PetData? petData, bool isDevil);
    PetSetting GetPetSetting();
}
