using Api;
using Protocol.Rooms;

namespace Client;

/// <summary>Knows the player's pets, and hatches, names and sells them.</summary>
public interface IPetManager
{
    /// <summary>Counts for the missions.</summary>
    PetDataTracker DataTracker { get; }

    /// <param name="callback">Hears what was sold, and the pods that came for it; null when nothing was.</param>
    void SellPet(string petId, int quantity, Action<SoldItem?, List<PodRewardInfo>?> callback);
    void HatchPetPod(PodData pod, Action<VLAPIResponse<IEnumerable<PlayerPetDetails>>> callback);
    void SetCustomPetInfo(string petId, CustomPetInfo petInfo, Action<VLAPIResponse<VLPlayerGame>> callback);
    bool IsPetEquipped(string itemId);
    bool IsPetOwned(string itemId);
    PlayerPetDetails? GetPlayerPetDetails(string itemId);
    List<PodData> GetAllPods();
    List<PetData> GetAllPets();
    List<PetData> GetAllPetsBasedOnSpeices(PetType type);
    List<PodData> GetPodsForExchange(PetData petData);
    PetData? GetPet(string? petId);
    PodData? GetPodData(string? podId);

    /// <param name="rarity">Empty for all.</param>
    List<PetData> GetAllOwnedPets(string rarity);

    /// <summary>Never the same twice in a row, if there is a choice.</summary>
    PetData? GetRandomPet(PetType type);
    PetData? GetCurrentEquippedPet();
    Dictionary<string, PowerInfo>? GetPowerInfo(PetData? petData);
    Dictionary<string, PowerInfo>? GetPowerInfo(string rarity);

    /// <summary>0 where the pet lacks the power, or the mode does not allow it.</summary>
    float GetPetPowerUpBasedOnType(PetPowerType type, PetData? petData, GameMode gameMode);
    ActivePetPower GetActivePowerType(PetData? petData, bool isDevil);
    PetSetting GetPetSetting();
}
