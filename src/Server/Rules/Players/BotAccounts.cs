using System.Globalization;
using Protocol;
using Protocol.Rooms;

namespace Server;

/// <summary>Gives bots accounts like those of players, though nobody can sign in to them.</summary>
public sealed class BotAccounts
{
    readonly Dictionary<string, Account> _accounts;

    public BotAccounts(PeopleRules rules, League league)
    {
        Rules = rules;
        _accounts = rules.People.Select(person => AccountOf(person, league)).ToDictionary(account => account.Id);
    }

    public PeopleRules Rules { get; }

    public IReadOnlyCollection<Account> All => _accounts.Values;

    /// <summary>Id of a bot: the prefix and the number, with zeros between them, so that it is as long as the id of any player.</summary>
    public static string IdOf(int number)
    {
        int digits = Secrets.kPlayerIdLength - BotIds.IdPrefix.Length;
        return BotIds.IdPrefix + number.ToString(CultureInfo.InvariantCulture).PadLeft(digits, '0');
    }

    public static bool IsBot(string playerId) => BotIds.IsBot(playerId);

    /// <summary>Returns only the letters of a name, in upper case. Two names with the same letters are too similar to tell two players apart.</summary>
    public static string LettersOf(string name) => string.Concat(name.Where(char.IsLetter)).ToUpperInvariant();

    public Account? Find(string id) => _accounts.GetValueOrDefault(id);

    /// <summary>Ids of the bots whose name contains the term, or whose short id is the term.</summary>
    public IEnumerable<string> Named(string term) =>
        from account in _accounts.Values
        where account.DisplayName.Contains(term, StringComparison.OrdinalIgnoreCase) || account.ShortId.Equals(term, StringComparison.OrdinalIgnoreCase)
        select account.Id;

    static Account AccountOf(Person person, League league)
    {
        var hero = $"IGS-{person.Hero}";
        var game = new GameRecord
        {
            Unlocked = [hero],
            Owned = [hero, HeroRules.LevelItem(hero, person.HeroLevel), $"WPN-{person.Hero}-1",
                $"IGSK-{person.Hero}-DEFAULT", $"IGH-{person.Hat:D3}", $"IGP-{person.Pet:D3}"],
            Equipped = new()
            {
                ["hero"] = HeroRules.LevelItem(hero, person.HeroLevel),
                ["character"] = hero,
                [GameRecord.kLooks] = hero,
                ["hat"] = $"IGH-{person.Hat:D3}",
                ["pet"] = $"IGP-{person.Pet:D3}",
                ["color"] = person.Colour.ToString(CultureInfo.InvariantCulture),
                [hero + "-Skin"] = $"IGSK-{person.Hero}-DEFAULT",
            },
            Statistics = new()
            {
                [PlayerStatistics.TROPHIES] = person.Trophies,
                [PlayerStatistics.LEVEL] = person.Level,
                [PlayerStatistics.MATCHES] = person.Games,
                [PlayerStatistics.WINS] = person.Wins,
                [PlayerStatistics.KILLS] = person.Kills,
                [PlayerStatistics.DEATHS] = person.Deaths,
            },
        };
        league.UpdateDivision(game);
        // UpdateDivision has also added rewards, which no bot ever claims.
        game.Held.Clear();
        return new Account
        {
            Id = IdOf(person.N),
            ShortId = Secrets.ShortIdOf(IdOf(person.N)),
            Username = $"zor-{person.N:D4}",
            DisplayName = person.Name,
            Country = person.Country,
            Game = game,
        };
    }
}
