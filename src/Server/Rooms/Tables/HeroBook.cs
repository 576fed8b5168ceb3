using System.Text.Json;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Calculates the values of a player's hero and weapons in a match, from the tables and the upgrades that the player has bought.</summary>
public sealed class HeroBook
{
    const string kFirstHero = "IGS-1";

    readonly GameContent mContent;
    readonly Dictionary<string, HeroRow> mHeroes;
    readonly Dictionary<string, WeaponRow> mWeapons;
    readonly Dictionary<string, BulletRow> mBullets;
    readonly Dictionary<string, ModRow> mMods;

    /// <summary>World units that a bullet with speed 1 flies in a second.</summary>
    readonly float mBulletUnits;

    public HeroBook(GameContent content)
    {
        mContent = content;
        mBulletUnits = content.Rules.Read<ShooterRules>().Weapon.BulletUnitsPerSecond;
        mHeroes = Rows<HeroRow>("heros", "heros").ToDictionary(h => h.Bid);
        mWeapons = Rows<WeaponRow>("zor_weapons", "weapons").ToDictionary(w => w.Id);
        mBullets = Rows<BulletRow>("zor_bullets", "bullets").ToDictionary(b => b.Blid);
        mMods = GameContent.As<Dictionary<string, ModRow>>(content.Config("jsons/upgrades").GetProperty("mods"), "upgrades");
    }

    public IEnumerable<string> AllHeroes => mHeroes.Keys;

    /// <summary>The hero that the player has equipped for fights; the game's first hero if there is none.</summary>
    public HeroNumbers Build(RoomPlayer player)
    {
        string id = player.Equipped.GetValueOrDefault("hero", kFirstHero + "-1");
        string baseId = BaseIdOf(id);
        if (!mHeroes.TryGetValue(baseId, out HeroRow? hero)) hero = mHeroes[kFirstHero];
        return Build(player, hero, Math.Max(1, LevelIn(id, hero.Bid)));
    }

    /// <summary>The hero as whom the player appears in modes without fights: the one whose look they wear, even if it is only rented.</summary>
    public HeroNumbers BuildLooks(RoomPlayer player)
    {
        // Despite its name, this slot holds the id of a hero. Players without a valid one appear as the hero that they have equipped for fights.
        string heroId = player.Equipped.GetValueOrDefault("skin", "");
        if (!mHeroes.TryGetValue(heroId, out HeroRow? hero)) return Build(player);
        return Build(player, hero, Math.Max(1, LevelOf(player, hero.Bid)));
    }

    /// <summary>A hero of the player at the level that they have reached, whatever level the id names; null if they don't have the hero.</summary>
    public HeroNumbers? BuildOwned(RoomPlayer player, string heroId)
    {
        if (!mHeroes.TryGetValue(BaseIdOf(heroId), out HeroRow? hero)) return null;
        int level = LevelOf(player, hero.Bid);
        return level > 0 ? Build(player, hero, level) : null;
    }

    public int CountOwned(RoomPlayer player) => AllHeroes.Count(baseId => LevelOf(player, baseId) > 0);

    /// <summary>A hero at a certain level, with all the upgrades on the way there. Level 2 unlocks the super weapon.</summary>
    public HeroNumbers Build(string baseId, int level, string skin)
    {
        HeroRow hero = mHeroes[baseId];
        return Build(hero, level, skin, UpgradesUpTo(hero, level), hasSuperWeapon: level >= 2);
    }

    /// <summary>Id of a hero without the level: "IGS-1" for "IGS-1-3" as well as for "IGS-1".</summary>
    string BaseIdOf(string id) => mHeroes.ContainsKey(id) ? id : id[..Math.Max(0, id.LastIndexOf('-'))];

    static int LevelOf(RoomPlayer player, string baseId) => player.Owned.Select(item => LevelIn(item, baseId)).DefaultIfEmpty().Max();

    /// <summary>The level in an item id: 3 for "IGS-1-3", or 0 if the item isn't a level of this hero.</summary>
    static int LevelIn(string item, string baseId)
    {
        if (!item.StartsWith(baseId + "-", StringComparison.Ordinal)) return 0;
        return int.TryParse(item.AsSpan(baseId.Length + 1), out int level) ? level : 0;
    }

    HeroNumbers Build(RoomPlayer player, HeroRow hero, int level)
    {
        string skin = player.Equipped.GetValueOrDefault(hero.Bid + "-Skin", "");
        return Build(hero, level, skin, player.Mods, hasSuperWeapon: player.Owned.Contains(hero.SuperWeaponId));
    }

    HeroNumbers Build(HeroRow hero, int level, string skin, IReadOnlyList<RoomPlayerMod> mods, bool hasSuperWeapon)
    {
        // As in the client, an upgrade without a target counts for the hero.
        double WithUpgrade(string property, double value) => Upgraded(property, value, mods, m => m.AppliedTo == hero.Bid || m.AppliedTo.Length == 0);
        List<WeaponNumbers> weapons = [Weapon(hero, mWeapons[hero.FirstWeaponId], mods)];
        if (hasSuperWeapon) weapons.Add(Weapon(hero, mWeapons[hero.SuperWeaponId], mods));
        return new HeroNumbers
        {
            BaseId = hero.Bid,
            Level = level,
            SkinId = skin,
            Type = hero.Typ,
            Health = Rounded(WithUpgrade("hlt", hero.Hlt)),
            Speed = (float)WithUpgrade("spd", hero.Spd),
            RespawnMs = Rounded(WithUpgrade("rspt", hero.Rspt)),
            Regen = Rounded(WithUpgrade("hrgn", hero.Hrgn)),
            PowerUpMs = Rounded(WithUpgrade("pcdt", hero.Pcdt)),
            Weapons = weapons,
        };
    }

    WeaponNumbers Weapon(HeroRow hero, WeaponRow weapon, IReadOnlyList<RoomPlayerMod> mods)
    {
        BulletRow bullet = mBullets[weapon.Blid];
        double WithUpgrade(string property, double value) => Upgraded(property, value, mods, m => m.AppliedTo == weapon.Id || m.AppliedTo == hero.Bid);
        // WeaponRow explains the columns of the table.
        double burstTime = (weapon.Bl - 1) * weapon.Btbs;
        double life = WithUpgrade("life", bullet.Life);
        double damage = WithUpgrade("dmg", bullet.Dmg);
        int magazine = Rounded(WithUpgrade("mag", weapon.Mag));
        int roundsAUse = weapon.Bl * weapon.Amps;
        return new WeaponNumbers
        {
            Id = weapon.Id,
            Damage = Rounded(damage),
            Strength = (float)(damage / bullet.Dmg),
            PowerGained = weapon.Powg,
            RequiredPower = weapon.Rpowg,
            Magazine = magazine,
            InitialMagazines = weapon.Iamg,
            Range = (float)(life * bullet.Spd * mBulletUnits),
            Farther = (float)(life / bullet.Life - 1),
            BulletsAUse = weapon.Bl * weapon.Pps,
            RoundsAUse = roundsAUse,
            Interval = weapon.Dlbf + burstTime + weapon.Tbu,
            ReloadAUse = ReloadTimeOfUse(weapon, magazine, roundsAUse),
            Flight = weapon.Dlbf + burstTime + life,
        };
    }

    /// <summary>Seconds for reloading the rounds of one use, in the faster of the two ways to reload.</summary>
    static double ReloadTimeOfUse(WeaponRow weapon, int magazine, int roundsAUse)
    {
        // Reloading the whole magazine serves several uses, so each of them takes only its share of that time.
        double withWholeMagazine = weapon.Rlt * roundsAUse / magazine;
        // A magazine that holds no more than one use can only be reloaded as a whole.
        double afterEachUse = magazine > roundsAUse ? weapon.Qrld : weapon.Rlt;
        return Math.Min(withWholeMagazine, afterEachUse);
    }

    /// <summary>A value after its upgrade. Of several upgrades for the same value, only the last one counts.</summary>
    double Upgraded(string property, double value, IReadOnlyList<RoomPlayerMod> mods, Func<RoomPlayerMod, bool> applies)
    {
        RoomPlayerMod? mod = mods.LastOrDefault(m => applies(m) && mMods.GetValueOrDefault(m.ItemId)?.Prop == property);
        if (mod is null) return value;
        // The quantity is in hundredths.
        double by = mod.Quantity * 0.01;
        return mMods[mod.ItemId].Mtp switch
        {
            1 => value + by,
            2 or 3 => value * (1 + by),
            _ => value * (1 - by),
        };
    }

    List<RoomPlayerMod> UpgradesUpTo(HeroRow hero, int level)
    {
        var sums = new Dictionary<(string Mod, string Target), double>();
        var nodes = GameContent.As<Dictionary<string, NodeRow>>(mContent.Config("jsons/" + hero.Bid).GetProperty(hero.Bid), hero.Bid);
        foreach (NodeRow node in nodes.Values)
        {
            bool isOnTheWay = node.Uid switch
            {
                // Extra upgrades lead nowhere.
                "UP-EXTRA" => false,
                // The minor upgrades of a level lead on to the next one.
                "UP-MINOR" => node.Hlvl < level,
                _ => node.Hlvl <= level,
            };
            if (!isOnTheWay) continue;
            foreach (NodeMod mod in node.Mods)
            {
                string target = mod.Attp switch { "p" => hero.FirstWeaponId, "s" => hero.SuperWeaponId, _ => hero.Bid };
                sums[(mod.Mid, target)] = sums.GetValueOrDefault((mod.Mid, target)) + mod.Va;
            }
        }
        // Upgrades have their quantity in hundredths.
        return [.. sums.Select(s => new RoomPlayerMod(s.Key.Mod, s.Key.Target, Rounded(s.Value * 100)))];
    }

    List<T> Rows<T>(string file, string root) =>
        GameContent.As<List<T>>(mContent.Config("jsons/" + file).GetProperty(root), file);

    static int Rounded(double value) => (int)Math.Round(value, MidpointRounding.ToEven);

    /// <param name="Wpids">Ids of the hero's two weapons. The first one comes with the hero, and the super weapon has to be unlocked.</param>
    sealed record HeroRow(string Bid, int Typ, double Hlt, double Spd, double Rspt, double Hrgn, double Pcdt, string[] Wpids)
    {
        public string FirstWeaponId => Wpids[0];
        public string SuperWeaponId => Wpids[1];
    }

    /// <param name="Mag">Rounds in a magazine.</param>
    /// <param name="Iamg">Magazines to begin with, in addition to the one in the weapon.</param>
    /// <param name="Powg">How much each hit charges the super weapon.</param>
    /// <param name="Rpowg">Charge that the super weapon needs.</param>
    /// <param name="Pps">Bullets of each shot.</param>
    /// <param name="Bl">Number of shots that each use fires in a row.</param>
    /// <param name="Amps">Rounds that each shot takes.</param>
    sealed record WeaponRow(string Id, string Blid, double Mag, int Iamg, float Powg, float Rpowg, int Pps, int Bl, int Amps)
    {
        /// <summary>Seconds from pulling the trigger to the first shot.</summary>
        public double Dlbf { get; init; }

        /// <summary>Seconds from the end of one use to the next.</summary>
        public double Tbu { get; init; }

        /// <summary>Seconds between two shots of the same use.</summary>
        public double Btbs { get; init; }

        /// <summary>Seconds for reloading a whole magazine.</summary>
        public double Rlt { get; init; }

        /// <summary>Seconds for reloading the rounds of one use, for weapons whose magazine holds more than those.</summary>
        public double Qrld { get; init; }
    }

    sealed record BulletRow(string Blid, double Dmg, double Life, double Spd);

    /// <param name="Prop">The value that the upgrade changes.</param>
    /// <param name="Mtp">How it changes the value: 1 adds to it, 2 and 3 raise it by a share, and 4 lowers it by a share. The table has only 1 and 2.</param>
    sealed record ModRow(string Prop, int Mtp);

    sealed record NodeRow(string Uid, int Hlvl)
    {
        public NodeMod[] Mods { get; init; } = [];
    }

    /// <param name="Mid">Id of the upgrade. Its <see cref="ModRow"/> says which value it changes.</param>
    /// <param name="Va">Strength of the upgrade: a share such as 0.05, or a number to add.</param>
    sealed record NodeMod(string Mid, double Va)
    {
        /// <summary>What is upgraded: "p" for the first weapon, "s" for the super weapon, anything else for the hero.</summary>
        public string Attp { get; init; } = "";
    }
}
