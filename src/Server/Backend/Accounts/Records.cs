using System.Text;
using Api;

namespace Server;

/// <summary>Creates and reads game records, and applies what players may change in their own.</summary>
public sealed class Records(
    PlayerRules rules, AccountRules limits, PlayerMessages messages, Players players, Crates crates, League league, SeasonPass pass, Catalogue catalogue,
    Registration names, LobbyRooms rooms)
{
    const string kColour = "color";

    /// <summary>End of the names of the slots for heroes' outfits, as in "IGS-1-Skin".</summary>
    const string kOutfitSuffix = "-Skin";
    const string kLobbyRoom = "lobby";

    /// <summary>Greatest length of the JSON with the layout of a lobby room, in characters.</summary>
    const int kMaxRoomJsonLength = 4000;

    /// <summary>Greatest length of the JSON with a pet's name, in characters.</summary>
    const int kMaxPetJsonLength = 100;

    /// <summary>Greatest number of entries in the JSON with a pet's name. Clients write only one.</summary>
    const int kMaxPetEntries = 2;

    /// <summary>Registers the player for the game: creates their game record, and makes some bots their friends.</summary>
    public GameRegistrationReply Begin(PlayerCall call, GameRegistrationRequest request)
    {
        if (request.GameId != PlayerMessages.kGameId)
            return Calls.ReplyWith<GameRegistrationReply>(ErrorCode.PlayerRegisterforgameInvalidGame);
        // If the answer got lost and the client asks again, the record exists already.
        if (call.Account.Game is null)
        {
            var start = rules.NewPlayer;
            var game = new GameRecord
            {
                Wallet = new(start.Wallet),
                Statistics = new(start.Statistics),
                Unlocked = [.. start.Unlocked],
                Owned = [.. start.Owned],
                Equipped = new(start.Equipped),
                ClaimedLevelRewards = [.. start.ClaimedLevelRewards],
                Slots = [.. Enumerable.Range(0, crates.Slots).Select(_ => new CrateSlot())],
                LeagueSeason = league.Season(call.Now).Number,
            };
            call.Account.Game = game;
            league.UpdateDivision(game);
            pass.Begin(game, call.Now);
            players.Introduce(call);
        }
        return new GameRegistrationReply { PlayerForGame = messages.OwnRecord(call.Account), PlayerGameEncrypted = PlayerMessages.Sealed(call.Account) };
    }

    public GetPlayerForGameReply Read(PlayerCall call, string playerId)
    {
        var isOwn = playerId == "" || playerId == call.Account.Id;
        var account = isOwn ? call.Account : players.Find(call.Store, playerId);
        if (account?.Game is null)
            return Calls.ReplyWith<GetPlayerForGameReply>(ErrorCode.PlayerGetplayerforgameNotRegisteredForGame);
        if (!isOwn)
            return new GetPlayerForGameReply { PlayerForGame = PlayerMessages.PublicRecord(account) };
        return new GetPlayerForGameReply { PlayerForGame = messages.OwnRecord(call.Account), PlayerGameEncrypted = PlayerMessages.Sealed(call.Account) };
    }

    /// <summary>
    /// Changes what players may choose themselves: equipped items, their lobby room, the names of their pets and a creator code. The client sends its whole
    /// copy of the record, but nothing else is taken from it.
    /// </summary>
    public UpdatePlayerForGameReply Update(PlayerCall call, PlayerGame? sent)
    {
        if (call.Account.Game is not { } game)
            return Calls.ReplyWith<UpdatePlayerForGameReply>(ErrorCode.PlayerUpdateplayerforgameNotRegisteredForGame);
        Equip(game, sent?.Inventory?.Equipped ?? []);
        foreach (var (key, value) in sent?.CustomInfo ?? [])
            if (MayWrite(game, key, value.StringValue))
                game.CustomInfo[key] = value.StringValue;
        if (sent?.CreatorCode == "")
            game.CreatorCode = "";
        else if (FindCreatorCode(sent?.CreatorCode) is { } creatorCode)
            game.CreatorCode = creatorCode;
        return new UpdatePlayerForGameReply { PlayerForGame = messages.OwnRecord(call.Account), PlayerGameEncrypted = PlayerMessages.Sealed(call.Account) };
    }

    string? FindCreatorCode(string? typed) => rules.CreatorCodes.FirstOrDefault(code => code.Equals(typed, StringComparison.OrdinalIgnoreCase));

    /// <summary>Changes what is in these slots, except where the player may not equip the item.</summary>
    void Equip(GameRecord game, IEnumerable<EquippedItem> slots)
    {
        string heroBefore = game.ChosenHero;
        string? looksBefore = game.Equipped.GetValueOrDefault(GameRecord.kLooks);
        foreach (var slot in slots)
            if (MayEquip(game, slot))
                Rentals.PutOn(game, slot.Slot, slot.ItemId);
        // A player who chooses another hero also gets that hero's look, unless the look was changed as well.
        if (game.ChosenHero != heroBefore && game.Equipped.GetValueOrDefault(GameRecord.kLooks) == looksBefore)
            game.Equipped[GameRecord.kLooks] = game.ChosenHero;
    }

    bool MayEquip(GameRecord game, EquippedItem slot)
    {
        if (slot.Slot == kColour)
            return slot.ItemId == "random" || catalogue.IsColour(slot.ItemId);
        var outfitOf = HeroOfOutfitSlot(slot.Slot);
        // A new player has something in each slot, except in those for the outfits of heroes that they don't have yet.
        var slotExists = outfitOf is not null || rules.NewPlayer.Equipped.ContainsKey(slot.Slot);
        if (!slotExists)
            return false;
        var takesOff = slot.ItemId == "";
        if (takesOff)
            return true;
        if (catalogue.Find(slot.ItemId) is not { } item || !game.Owns(item.Id))
            return false;
        if (outfitOf is not null)
            return item.Kind == "skin" && item.For.Contains(outfitOf.Id);
        // A hero's look can be rented, but not the hero.
        if (slot.Slot == "character" && !HeroRules.IsUnlocked(game, slot.ItemId))
            return false;
        return KindsIn(slot.Slot).Contains(item.Kind);
    }

    /// <summary>The hero whose outfit a slot holds; null if the slot is for something else.</summary>
    Hero? HeroOfOutfitSlot(string slot)
    {
        if (!slot.EndsWith(kOutfitSuffix, StringComparison.Ordinal))
            return null;
        var heroId = slot[..^kOutfitSuffix.Length];
        return catalogue.FindHero(heroId);
    }

    /// <summary>
    /// The kinds of items that fit into a slot. Most slots are named after the kind, with a number if there are several: "hat", "emote_0". The slot "hero"
    /// holds the chosen hero's level, "character" the hero, and "skin" the look in classic rooms: usually that of a hero.
    /// </summary>
    static string[] KindsIn(string slot) => slot switch
    {
        "hero" => ["level"],
        "character" => ["hero"],
        "skin" => ["hero", "skin"],
        _ => [slot.Split('_')[0]],
    };

    /// <summary>Whether the player may write this text: the layout of their lobby room, or the name of a pet that they own.</summary>
    bool MayWrite(GameRecord game, string key, string text)
    {
        // Item ids and the names of pets contain only ASCII characters.
        if (!Ascii.IsValid(text))
            return false;
        if (key == kLobbyRoom)
            return text.Length <= kMaxRoomJsonLength && Protocol.Json.ReadObject(text) is { } room && rooms.Accepts(game, room);
        var isOwnPet = catalogue.Find(key)?.Kind == "pet" && game.Owns(key);
        if (!isOwnPet || text.Length > kMaxPetJsonLength)
            return false;
        return Protocol.Json.ReadObject(text) is { Count: <= kMaxPetEntries } pet && pet.Values.All(IsPetName);

        bool IsPetName(object? value) => value is string name && name.Length <= limits.Names.Max && names.IsDisplayName(name);
    }
}
