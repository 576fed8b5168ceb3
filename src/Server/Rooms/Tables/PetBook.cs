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
    readonly Dictionary<string, Dictionary<string, Dictionary<string, float>>> mPowers;
    readonly Dictionary<string, string> mRarities;

    public PetBook(GameContent content)
    {
        var file = content.Config<PetFile>("jsons/zor_pets");
        (mPets, mPowers) = (file.Pets.ToDictionary(pet => pet.Id), file.Pow);
        mRarities = content.Config("jsons/gameelements").GetProperty("gameelements").EnumerateArray().Select(item => item.Deserialize<ItemRow>()!)
            .Where(item => mPets.ContainsKey(item.Id)).ToDictionary(item => item.Id, item => item.Rarity);
    }

    /// <summary>Nothing without a pet, and where its powers don't count.</summary>
    public PetStrength Of(string? petId, GameMode mode)
    {
        if (petId is null || !mPets.TryGetValue(petId, out PetRow? pet) || !pet.Pmode.Contains((int)mode)) return sNone;
        if (!mPowers.TryGetValue(mRarities.GetValueOrDefault(petId, ""), out var byMode)
            || !byMode.TryGetValue(((int)mode).ToString(CultureInfo.InvariantCulture), out var powers)) return sNone;
        float Power(string key, string? listed = null) => pet.Pow.Contains(listed ?? key) ? powers.GetValueOrDefault(key) : 0;
        return new PetStrength
        {
            HasSpeed = pet.Pow.Contains("pmblsp"),
            Sight = (Power("pmblv"), Power("dvlv")),
            Speed = (Power("pmblsp"), Power("dvsp")),
            SpeedTime = (Power("pmblspt"), Power("dvspt")),
            SpeedRest = (Power("pmblspct"), Power("dvspct")),
            // a pet without "st" has no button, whatever else it lists
            SafeTime = pet.Pow.Contains("st") ? (Power("st"), Power("dkt")) : (0, 0),
            SafeRest = (Power("sct"), Power("dkct")),
            Tasks = (int)Power("atc", "at"),
            TaskTime = Power("att"),
        };
    }

    sealed record PetFile(List<PetRow> Pets, Dictionary<string, Dictionary<string, Dictionary<string, float>>> Pow);

    sealed record PetRow(string Id, int[] Pmode, string[] Pow);

    sealed record ItemRow([property: JsonPropertyName("id")] string Id, [property: JsonPropertyName("rty")] string Rarity);
}

/// <summary>The powers of a pet: for a pumble first, for a devil second.</summary>
public sealed record PetStrength
{
    /// <summary>Its button makes its owner run, instead of shielding a pumble or letting a devil kill without a rest.</summary>
    public bool HasSpeed { get; init; }
    public (float Pumble, float Devil) Sight { get; init; }
    public (float Pumble, float Devil) Speed { get; init; }
    public (float Pumble, float Devil) SpeedTime { get; init; }
    public (float Pumble, float Devil) SpeedRest { get; init; }
    public (float Pumble, float Devil) SafeTime { get; init; }
    public (float Pumble, float Devil) SafeRest { get; init; }

    /// <summary>So many tasks it does by itself in a match, each in so many seconds.</summary>
    public int Tasks { get; init; }
    public float TaskTime { get; init; }
}
