using Protocol;

namespace Server.Tests;

/// <summary>Tests that players lose nothing if the computer shows a wrong date for a while, for example because its battery is empty.</summary>
public sealed class CalendarTests : IDisposable
{
    readonly StagedLife mLife = new();

    /// <summary>Days from the date that the computer showed at the first start to the right one.</summary>
    int mDaysToRightDate;

    public void Dispose() => mLife.Dispose();

    Season Season => mLife.The<SeasonPass>().Season(mLife.Now);

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(3, true)]
    [InlineData(4, true)]
    public void After_a_wrong_date_players_have_everything_back_and_each_season_ends_once(int seed, bool isFirstStartWrong)
    {
        var chance = new Random(seed);
        if (isFirstStartWrong)
        {
            // The first date is too early, or more than 300 days too late. If it were only a little too late, the test would reach the season of that date, and
            // the pass would come back.
            bool isTooLate = chance.Next(2) == 0;
            mDaysToRightDate = isTooLate ? chance.Next(-4_000, -300) : chance.Next(4_000);
            Win();
            var won = Kept();
            SetDate(daysAhead: 0);
            LookAround();
            // If the first date was too late, its pass continues in the right season.
            if (isTooLate) Assert.Equal(won with { Season = Season.Number }, Kept());
            // The right date is shown for at least 20 days before the seasons that are checked.
            for (int day = 0; day < 20; day++)
            {
                LookAround();
                mLife.Wait(days: 1);
            }
            LookAroundDailyUntilNextSeason();
        }
        for (int season = 1; season <= 6; season++)
        {
            mLife.Wait(days: chance.Next(12));
            Win();
            if (chance.Next(2) == 0)
                mLife.Do((_, game) => mLife.The<HeldRewards>().ClaimAll(game, [.. game.Held.Select(held => held.Id)], mLife.Now, new Grant()));
            var had = Kept();
            var wrongDates = DrawWrongDates(chance);
            foreach (var (days, startsAgain, isPlayed) in wrongDates)
            {
                SetDate(days);
                if (startsAgain) mLife.StartAgain();
                if (isPlayed) LookAround();
                mLife.Wait(TimeSpan.FromHours(chance.Next(1, 30)));
            }
            SetDate(daysAhead: 0);
            LookAround();
            Assert.True(had == Kept(), $"In season {season} {had} became {Kept()} after {string.Join(", ", wrongDates)}");

            var league = mLife.The<League>();
            int leagueSeason = league.Season(mLife.Now).Number;
            LookAroundDailyUntilNextSeason();
            int trophiesLost = 0;
            if (league.Season(mLife.Now).Number != leagueSeason)
            {
                int trophiesAbove = Math.Max(0, had.Trophies - league.Rules.SeasonEnd.Above);
                trophiesLost = (int)(trophiesAbove * (1 - league.Rules.SeasonEnd.Keeps));
            }
            Assert.Equal((Season.Number, IsGolden: false, Points: 0, had.Trophies - trophiesLost), Kept());
        }
    }

    /// <summary>Returns random wrong dates that the computer shows one after the other, as days ahead of the right date.</summary>
    static List<(int Days, bool StartsAgain, bool IsPlayed)> DrawWrongDates(Random chance)
    {
        int defaultDate = -chance.Next(300, 9_000);
        int kind = chance.Next(3);
        bool isMistyped = kind == 2;
        int evenings = chance.Next(1, isMistyped ? 4 : 14);
        List<(int, bool, bool)> wrongDates = [];
        for (int evening = 0; evening < evenings; evening++)
        {
            int days = DaysAhead(evening);
            bool startsAgain = chance.Next(3) > 0;
            bool isPlayed = chance.Next(3) > 0;
            wrongDates.Add((days, startsAgain, isPlayed));
        }
        return wrongDates;

        int DaysAhead(int evening) => kind switch
        {
            0 => defaultDate - evening, // the computer starts with the same date each evening
            1 => defaultDate, // it goes on from that date
            _ => chance.Next(-400, 400), // somebody mistypes the date
        };
    }

    void Win() => mLife.Do((_, game) =>
    {
        mLife.The<SeasonPass>().BuyGolden(game, mLife.Now);
        mLife.Give(game, Grants.kPassPoints, 300);
        mLife.The<League>().AddTrophies(game, 900);
    });

    void SetDate(int daysAhead) => mLife.Ahead = TimeSpan.FromDays(mDaysToRightDate + daysAhead);

    void LookAroundDailyUntilNextSeason()
    {
        long end = Season.End;
        while (mLife.Now < end)
        {
            LookAround();
            mLife.Wait(days: 1);
        }
        LookAround();
    }

    (int Season, bool IsGolden, int Points, int Trophies) Kept()
    {
        var pass = mLife.Record.Pass;
        return (pass.Season, pass.IsGolden, pass.Points, mLife.Record.Statistic(PlayerStatistics.TROPHIES));
    }

    /// <summary>Brings the missions up to date, and checks that all events without an end are running.</summary>
    void LookAround() => mLife.Do((call, game) =>
    {
        mLife.The<Missions>().BringUpToDate(game, [.. mLife.The<MissionRules>().Types.Keys], mLife.Now);
        Assert.All(mLife.The<EventRules>().Events.Where(entry => !entry.IsTimed), entry => Assert.True(mLife.The<Events>().IsRunning(entry, mLife.Now)));
    });
}
