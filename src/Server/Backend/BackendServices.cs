using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.DependencyInjection;

namespace Server;

/// <summary>Puts the parts of the backend together.</summary>
public static class BackendServices
{
    public static void AddBackend(this IServiceCollection services, LocalServerOptions options, ServerClock clock)
    {
        services.AddSingleton(clock);
        services.AddSingleton(options.Seed is { } seed ? new Random(seed) : new Random());
        services.AddSingleton(new GameContent(options.ContentFolder));
        services.AddSingleton(_ => new AccountStore(options.DataFolder));
        services.AddSingleton(provider => Seasons.Load(provider.GetRequiredService<AccountStore>(), clock));

        services.AddTable<PlayerRules>("players").AddTable<CrateRules>("crates").AddTable<LeagueRules>("league").AddTable<PassRules>("pass")
            .AddTable<OfferRules>("offers").AddTable<AdRules>("ads").AddTable<EventRules>("events").AddTable<PeopleRules>("people").AddTable<RewardRules>("rewards")
            .AddTable<IReadOnlyList<TaskRules>>("tasks");

        services.AddSingleton<Catalogue>().AddSingleton<HeroRules>().AddSingleton<Levels>().AddSingleton<League>().AddSingleton<SeasonPass>()
            .AddSingleton<Crates>().AddSingleton<Grants>().AddSingleton<Rentals>().AddSingleton<RentableItems>().AddSingleton<Upkeep>()
            .AddSingleton<Tasks>().AddSingleton<Offers>().AddSingleton<Upgrades>().AddSingleton<RealMoney>().AddSingleton<Purchases>()
            .AddSingleton<HeldRewards>().AddSingleton<Pets>().AddSingleton<ItemDesk>().AddSingleton<Events>().AddSingleton<People>()
            .AddSingleton<PlayerMessages>().AddSingleton<Registration>().AddSingleton<Players>().AddSingleton<Records>().AddSingleton<Referrals>()
            .AddSingleton<ConfigFiles>().AddSingleton<Calls>()
            .AddSingleton<MatchEarnings>().AddSingleton<Matches>().AddSingleton<IAccounts, RoomAccounts>();

        services.AddSingleton<PlayerService>().AddSingleton<ConfigService>().AddSingleton<MaintenanceService>().AddSingleton<GameServerService>()
            .AddSingleton<PurchaseService>().AddSingleton<OfferService>().AddSingleton<TaskService>().AddSingleton<EscrowService>().AddSingleton<EventService>()
            .AddSingleton<MatchService>();
    }

    public static void MapBackend(this IEndpointRouteBuilder routes)
    {
        routes.MapGrpcService<PlayerService>();
        routes.MapGrpcService<ConfigService>();
        routes.MapGrpcService<MaintenanceService>();
        routes.MapGrpcService<GameServerService>();
        routes.MapGrpcService<PurchaseService>();
        routes.MapGrpcService<OfferService>();
        routes.MapGrpcService<TaskService>();
        routes.MapGrpcService<EscrowService>();
        routes.MapGrpcService<EventService>();
        routes.MapGrpcService<MatchService>();
    }

    public static void LoadBackend(this IServiceProvider services)
    {
        services.GetRequiredService<PlayerService>();
        services.GetRequiredService<ConfigFiles>();
    }

    static IServiceCollection AddTable<T>(this IServiceCollection services, string name) where T : class =>
        services.AddSingleton(provider => provider.GetRequiredService<GameContent>().Rules<T>(name));
}
