using Protocol;

namespace Server.Tests;

/// <summary>Wrong dates as they come: an empty battery for some evenings, a mistyped year or month, put right at once or in steps.</summary>
public sealed class CalendarTests : IDisposable
{
    readonly StagedLife mLife = new();

    /// <summary>By so many days the right date is ahead of that of the first start.</summary>
    int mRight;

    public void Dispose() => mLife.Dispose();

    Season Season => mLife.The<SeasonPass>().Season(mLife.Now);

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(3, true)]
    [InlineData(4, true)]
    public void With_the_right_date_a_player_has_again_what_he_had_and_each_season_ends_once(int seed, bool isFirstStartWrong)
    {
        var chance = new Random(seed);
        if (isFirstStartWrong)
        {
            // nearer ahead, the season of that first evening would come, and with it once more the pass of that evening
            mRight = chance.Next(2) == 0 ? chance.Next(-4_000, -300) : chance.Next(4_000);
            Win();
            var won = Kept();
            Show(0);
            LookAround();
            if (mRight < 0) Assert.Equal(won with { Season = Season.Number }, Kept());
            for (int day = 0; day < 20; day++, mLife.Wait(1)) LookAround();
            ComeUntilNextSeason();
        }
        for (int season = 1; season <= 6; season++)
        {
            mLife.Wait(chance.Next(12));
            Win();
            if (chance.Next(2) == 0)
                mLife.Do((_, game) => mLife.The<HeldRewards>().ClaimAll(game, [.. game.Held.Select(held => held.Id)], mLife.Now, new Grant()));
            var had = Kept();
            var looks = Draw(chance);
            foreach (var (days, startsAgain, isPlayed) in looks)
            {
                Show(days);
                if (startsAgain) mLife.StartAgain();
                if (isPlayed) LookAround();
                mLife.Wait(TimeSpan.FromHours(chance.Next(1, 30)));
            }
            Show(0);
            LookAround();
            Assert.True(had == Kept(), $"In season {season} {had} became {Kept()} after {string.Join(", ", looks)}");

            var league = mLife.The<League>();
            int before = league.Season(mLife.Now).Number;
            ComeUntilNextSeason();
            int above = league.Season(mLife.Now).Number == before ? 0 : Math.Max(0, had.Trophies - league.Rules.SeasonEnd.Above);
            Assert.Equal((Season.Number, false, 0, had.Trophies - (int)(above * (1 - league.Rules.SeasonEnd.Keeps))), Kept());
        }
    }

    /// <summary>What the computer shows at each look, by how many days it is ahead.</summary>
    static List<(int Days, bool StartsAgain, bool IsPlayed)> Draw(Random chance)
    {
        int board = -chance.Next(300, 9_000), kind = chance.Next(3);
        return [.. Enumerable.Range(0, chance.Next(1, kind == 2 ? 4 : 14)).Select(evening =>
            (kind switch { 0 => board - evening, 1 => board, _ => chance.Next(-400, 400) }, chance.Next(3) > 0, chance.Next(3) > 0))];
    }

    void Win() => mLife.Do((_, game) =>
    {
        mLife.The<SeasonPass>().BuyGolden(game, mLife.Now);
        mLife.Give(game, "bppt", 300);
        mLife.The<League>().AddTrophies(game, 900);
    });

    void Show(int daysAhead) => mLife.Ahead = TimeSpan.FromDays(mRight + daysAhead);

    void ComeUntilNextSeason()
    {
        for (long end = Season.End; mLife.Now < end; mLife.Wait(1)) LookAround();
        LookAround();
    }

    (int Season, bool IsGolden, int Points, int Trophies) Kept()
    {
        var pass = mLife.Record.Pass;
        return (pass.Season, pass.IsGolden, pass.Points, mLife.Record.Statistic(PlayerStatistics.TROPHIES));
    }

    void LookAround() => mLife.Do((call, game) =>
    {
        _ = mLife.The<Missions>().Open(game, [.. mLife.The<MissionRules>().Types.Keys], mLife.Now).Count();
        Assert.All(mLife.The<EventRules>().Events.Where(entry => !entry.IsTimed), entry => Assert.True(mLife.The<Events>().IsRunning(entry, mLife.Now)));
    });
}
