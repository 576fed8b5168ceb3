/*
 * Raises the total under "cro" and, unless the rarity is empty, a second counter under "cro_" plus
 * the rarity.
 */
namespace Client;

/// <summary>Counts opened crates for the missions.</summary>
public sealed class CrateDataTracker : BaseDataTracker
{
    const string kOpened = "cro";

    public void IncrementCrateOpen(string crateRarity)
    {
        IncrementIntValue(kOpened, 1);
        if (crateRarity.Length > 0) IncrementIntValue($"{kOpened}_{crateRarity}", 1);
        RaiseTrackedDataUpdated();
    }
}
