using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Knows the pets and their powers.</summary>
public sealed class PetManager(PetConfigData petConfigData) : IPetManager
{
    static readonly string[] sPowerKeys = ["pmblv", "dvlv", "pmblsp", "dvsp"];

    public PetData? GetPet(string petId) => petConfigData.GetPet(petId);

    public float GetPetPowerUpBasedOnType(PetPowerType type, PetData petData, GameMode mode)
    {
        string power = sPowerKeys[(int)type];
        if (!petData.GameModePowerIndex.Contains((int)mode) || !petData.PetPowerKeys.Contains(power)) return 0;
        var byMode = petConfigData.PowerInfoData.GetValueOrDefault(petData.Rarity);
        return byMode?.GetValueOrDefault(((int)mode).ToString(CultureInfo.InvariantCulture))?.GetValueOrDefault(power) ?? 0;
    }
}
