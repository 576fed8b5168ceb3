using System.Globalization;
using System.Text.Json.Serialization;
using Api;

namespace Server;

/// <summary>Hatches pets from pods, and exchanges pets for pods. What a pet can do in a match is in <see cref="Rooms.PetBook"/>.</summary>
public sealed class Pets(GameContent content, Catalogue catalogue, Grants grants, Random chance)
{
    /// <summary>The item that players without a pet have equipped.</summary>
    public const string kNoPet = "IGP-000";

    readonly PetFile _file = content.Config<PetFile>("jsons/zor_pets");

    public bool IsPod(string item) => _file.Pods.Exists(pod => pod.Id == item);

    public void Hatch(GameRecord game, string id, long now, Grant grant)
    {
        var pod = _file.Pods.Find(pod => pod.Id == id)!;
        var pet = chance.Pick(pod.Items, item => item.Share);
        game.Add(id, -1);
        grants.Give(game, [new Goods(pet.Id, 1)], now, grant);
    }

    /// <summary>Exchanges pets of one kind for pods, in whole lots. A remainder stays with the player.</summary>
    public ErrorCode Sell(GameRecord game, string id, int quantity, long now, Grant grant)
    {
        // Pets and pods are counted in the wallet, like coins.
        if (_file.Pets.Find(pet => pet.Id == id) is not { } pet || quantity > game.Coins(id))
            return ErrorCode.PlayerClaimInvalidItem;
        if (FindExchange(pet) is not { } exchange)
            return ErrorCode.PlayerClaimInvalidItem;
        var (pod, rate) = exchange;
        var lots = quantity / rate.In;
        if (lots <= 0)
            return ErrorCode.PlayerClaimInvalidItem;
        grant.Sold = lots * rate.In;
        game.Add(id, -grant.Sold);
        if (game.Coins(id) == 0)
            EndOwnership(game, id);
        grants.Give(game, [new Goods(pod.Id, lots * rate.Out)], now, grant);
        return ErrorCode.Success;
    }

    /// <summary>The first visible pod that is given for this kind of pet, and the rate; null if there is none.</summary>
    (Pod Pod, Rate Rate)? FindExchange(Pet pet)
    {
        var species = pet.Species.ToString(CultureInfo.InvariantCulture);
        var rarity = catalogue.Find(pet.Id)!.Rarity;
        foreach (var pod in _file.Pods.Where(pod => pod.IsVisible))
            if (pod.Exchange.TryGetValue(species, out var byRarity) && byRarity.TryGetValue(rarity, out var rate))
                return (pod, rate);
        return null;
    }

    static void EndOwnership(GameRecord game, string id)
    {
        game.Owned.Remove(id);
        if (game.Equipped.GetValueOrDefault("pet") == id)
            game.Equipped["pet"] = kNoPet;
    }

    sealed record PetFile(List<Pet> Pets, List<Pod> Pods);

    sealed record Pet(string Id, [property: JsonPropertyName("sp")] int Species);

    sealed record Pod(
        string Id,
        List<PetShare> Items,
        [property: JsonPropertyName("ex")] Dictionary<string, Dictionary<string, Rate>> Exchange,
        [property: JsonPropertyName("isv")] bool IsVisible);

    sealed record PetShare(string Id, [property: JsonPropertyName("dis")] double Share);

    sealed record Rate([property: JsonPropertyName("i")] int In, [property: JsonPropertyName("o")] int Out);
}
