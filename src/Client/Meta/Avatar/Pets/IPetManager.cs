using Protocol.Rooms;

namespace Client;

/// <summary>What may be asked about pets.</summary>
public interface IPetManager
{
    PetData? GetPet(string petId);

    /// <summary>0 where the pet lacks the power, or the mode does not allow it.</summary>
    float GetPetPowerUpBasedOnType(PetPowerType type, PetData petData, GameMode mode);
}
