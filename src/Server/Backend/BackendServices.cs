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
        services.AddSingleton(new NoticeBoard(options.DataFolder));
        services.AddSingleton(provider => Seasons.Load(provider.GetRequiredService<AccountStore>(), clock));

        services.AddTable<PlayerRules>("players").AddTable<CrateRules>("crates").AddTable<LeagueRules>("league").AddTable<PassRules>("pass")
            .AddTable<OfferRules>("offers").AddTable<AdRules>("ads").AddTable<EventRules>("events").AddTable<PeopleRules>("people").AddTable<RewardRules>("rewards")
            .AddTable<MissionRules>("missions").AddTable<CalendarRules>("calendar").AddTable<SpinnerRules>("spinner").AddTable<InboxRules>("inbox")
            .AddTable<IReadOnlyList<TaskRules>>("tasks");

        services.AddSingleton<Catalogue>().AddSingleton<HeroRules>().AddSingleton<Levels>().AddSingleton<League>().AddSingleton<SeasonPass>()
            .AddSingleton<Crates>().AddSingleton<Grants>().AddSingleton<Rentals>().AddSingleton<RentableItems>().AddSingleton<Upkeep>()
            .AddSingleton<Tasks>().AddSingleton<Offers>().AddSingleton<Upgrades>().AddSingleton<Storefront>().AddSingleton<Purchases>()
            .AddSingleton<HeldRewards>().AddSingleton<Pets>().AddSingleton<ItemDesk>().AddSingleton<Events>().AddSingleton<People>()
            .AddSingleton<PlayerMessages>().AddSingleton<Registration>().AddSingleton<Players>().AddSingleton<Records>().AddSingleton<Referrals>()
            .AddSingleton<ConfigFiles>().AddSingleton<Bans>().AddSingleton<Calls>()
            .AddSingleton<MatchEarnings>().AddSingleton<Matches>().AddSingleton<IAccounts, RoomAccounts>()
            .AddSingleton<Missions>().AddSingleton<LoginCalendar>().AddSingleton<Spinner>().AddSingleton<Boards>().AddSingleton<Tournaments>()
            .AddSingleton<Requests>().AddSingleton<Inbox>().AddSingleton<SignUps>();

        services.AddSingleton<PlayerService>().AddSingleton<ConfigService>().AddSingleton<MaintenanceService>().AddSingleton<GameServerService>()
            .AddSingleton<PurchaseService>().AddSingleton<OfferService>().AddSingleton<TaskService>().AddSingleton<EscrowService>().AddSingleton<EventService>()
            .AddSingleton<MatchService>().AddSingleton<MissionService>().AddSingleton<CalendarService>().AddSingleton<SpinnerService>().AddSingleton<TournamentService>()
            .AddSingleton<FriendService>().AddSingleton<RequestService>().AddSingleton<MessageService>().AddSingleton<AnnouncementService>().AddSingleton<SignUpService>()
            .AddSingleton<AnalyticsService>().AddSingleton<AudioService>().AddSingleton<ChatService>().AddSingleton<GroupService>();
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
        routes.MapGrpcService<MissionService>();
        routes.MapGrpcService<CalendarService>();
        routes.MapGrpcService<SpinnerService>();
        routes.MapGrpcService<TournamentService>();
        routes.MapGrpcService<FriendService>();
        routes.MapGrpcService<RequestService>();
        routes.MapGrpcService<MessageService>();
        routes.MapGrpcService<AnnouncementService>();
        routes.MapGrpcService<SignUpService>();
        routes.MapGrpcService<AnalyticsService>();
        routes.MapGrpcService<AudioService>();
        routes.MapGrpcService<ChatService>();
        routes.MapGrpcService<GroupService>();
    }

    public static void LoadBackend(this IServiceProvider services)
    {
        services.GetRequiredService<PlayerService>();
        services.GetRequiredService<AccountStore>().Run(services.GetRequiredService<Registration>().EraseLeft);
        services.GetRequiredService<AccountStore>().Run(Matches.RefundBrokenOff);
        services.GetRequiredService<ConfigFiles>();
    }

    static IServiceCollection AddTable<T>(this IServiceCollection services, string name) where T : class =>
        services.AddSingleton(provider => provider.GetRequiredService<GameContent>().Rules<T>(name));
}
