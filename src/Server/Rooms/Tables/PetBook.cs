using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>What each pet can do for its owner in a mode.</summary>
public sealed class PetBook
{
    static readonly PetStrength sNone = new();

    readonly Dictionary<string, PetRow> mPets;

    /// <summary>Strength of each power, by the pet's rarity and the mode.</summary>
    readonly Dictionary<string, Dictionary<string, Dictionary<string, float>>> mPowers;

    readonly Dictionary<string, string> mRarities;

    public PetBook(GameContent content)
    {
        var file = content.Config<PetFile>("jsons/zor_pets");
        mPets = file.Pets.ToDictionary(pet => pet.Id);
        mPowers = file.Pow;
        mRarities = content.Config("jsons/gameelements").GetProperty("gameelements").EnumerateArray()
            .Select(item => item.Deserialize<ItemRow>()!)
            .Where(item => mPets.ContainsKey(item.Id))
            .ToDictionary(item => item.Id, item => item.Rarity);
    }

    /// <summary>The pet's powers in a mode; none without a pet, or if its powers don't count there.</summary>
    public PetStrength Of(string? petId, GameMode mode)
    {
        if (petId is null || !mPets.TryGetValue(petId, out PetRow? pet) || !pet.Pmode.Contains((int)mode)) return sNone;
        string rarity = mRarities.GetValueOrDefault(petId, "");
        string modeKey = ((int)mode).ToString(CultureInfo.InvariantCulture);
        if (!mPowers.TryGetValue(rarity, out var byMode) || !byMode.TryGetValue(modeKey, out var powers)) return sNone;
        return new PetStrength
        {
            HasSpeed = pet.Pow.Contains("pmblsp"),
            Sight = (Power("pmblv"), Power("dvlv")),
            Speed = (Power("pmblsp"), Power("dvsp")),
            SpeedTime = (Power("pmblspt"), Power("dvspt")),
            SpeedRest = (Power("pmblspct"), Power("dvspct")),
            // Only a pet that lists "st" can shield its owner or let them kill again at once, whatever other powers it lists.
            SafeTime = pet.Pow.Contains("st") ? (Power("st"), Power("dkt")) : (0, 0),
            SafeRest = (Power("sct"), Power("dkct")),
            Tasks = (int)Power("atc", listedAs: "at"),
            TaskTime = Power("att"),
        };

        // The strength of a power; 0 if the pet doesn't list it.
        float Power(string key, string? listedAs = null) => pet.Pow.Contains(listedAs ?? key) ? powers.GetValueOrDefault(key) : 0;
    }

    sealed record PetFile(List<PetRow> Pets, Dictionary<string, Dictionary<string, Dictionary<string, float>>> Pow);

    sealed record PetRow(string Id, int[] Pmode, string[] Pow);

    sealed record ItemRow([property: JsonPropertyName("id")] string Id, [property: JsonPropertyName("rty")] string Rarity);
}

/// <summary>The powers of a pet. Sight and speed are raised by a share, and all times are in seconds.</summary>
/// <remarks>After its time, a power has a cooldown, here called its rest.</remarks>
public sealed record PetStrength
{
    /// <summary>True if the pet can make its owner faster. Other pets may shield a pumble, or let a devil kill again without a cooldown.</summary>
    public bool HasSpeed { get; init; }
    public (float Pumble, float Devil) Sight { get; init; }
    public (float Pumble, float Devil) Speed { get; init; }
    public (float Pumble, float Devil) SpeedTime { get; init; }
    public (float Pumble, float Devil) SpeedRest { get; init; }

    /// <summary>How long the pet shields a pumble, or lets a devil kill without a cooldown.</summary>
    public (float Pumble, float Devil) SafeTime { get; init; }
    public (float Pumble, float Devil) SafeRest { get; init; }

    /// <summary>Number of tasks that the pet can do for its owner in a match. The owner decides which ones.</summary>
    public int Tasks { get; init; }
    /// <summary>Seconds that the pet takes for each of its tasks.</summary>
    public float TaskTime { get; init; }
}
