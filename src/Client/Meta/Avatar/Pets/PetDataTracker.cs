using System.Globalization;

namespace Client;

/// <summary>Counts for missions what the player does with pets, and how often pets help.</summary>
public sealed class PetDataTracker : BaseDataTracker
{
    const string HatchCountKey = "h", ExchangeCountKey = "ex", PetTaskCountKey = "ptsk", PowCountKey = "pow";

    /// <summary>Called when a pet has hatched. Hatched pets are counted by the name of their species, sold ones by its number.</summary>
    public void OnPodHatched(PodData podData, PetData petData) =>
        Track(($"pod_{HatchCountKey}", 1), ($"{podData.Rarity}_{HatchCountKey}", 1), ($"{petData.SpeciesType}_{HatchCountKey}", 1));

    /// <summary>Called when the player has sold pets of one species. "pet_ex" counts the sales, and the key of the species counts the pets.</summary>
    public void OnPetSold(PetData petData, int qty) =>
        Track(($"pet_{ExchangeCountKey}", 1), ($"{((int)petData.SpeciesType).ToString(CultureInfo.InvariantCulture)}_{ExchangeCountKey}", qty));

    /// <summary>Called when the pet has done one of the player's tasks.</summary>
    public void OnPetTaskCompletionEnabled() => Track((PetTaskCountKey, 1));

    public void OnPetPowerUsed(ActivePetPower power) => Track((PowCountKey, 1), (power.ToString(), 1));

    void Track(params ReadOnlySpan<(string Key, int Amount)> counts)
    {
        foreach (var (key, amount) in counts) IncrementIntValue(key, amount);
        RaiseTrackedDataUpdated();
    }
}
