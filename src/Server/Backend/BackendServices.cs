using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using Grpc.Core;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.DependencyInjection;

namespace Server;

/// <summary>
/// Puts the parts of the backend together. A service is found by the calls that it answers, whatever its constructor
/// asks for comes along, and a record with a <see cref="TableAttribute"/> is read from its file: nothing of that is entered here.
/// </summary>
public static class BackendServices
{
    static readonly Type[] sServices = [.. InnerHeirs(typeof(BackendServices).Assembly)
        .Where(type => type.BaseType!.IsDefined(typeof(BindServiceMethodAttribute), inherit: false))];

    public static void AddBackend(this IServiceCollection services, LocalServerOptions options, ServerClock clock)
    {
        services.AddSingleton(options);
        services.AddSingleton(clock);
        services.AddSingleton(options.Seed is { } seed ? new Random(seed) : new Random());
        services.AddSingleton(new GameContent(options.ContentFolder));
        services.AddSingleton(_ => new AccountStore(options.DataFolder));
        services.AddSingleton(new NoticeBoard(options.DataFolder));
        services.AddSingleton(new EventLog(options.DataFolder));
        services.AddSingleton(provider => Seasons.Load(provider.GetRequiredService<AccountStore>(), clock));
        services.AddSingleton(provider => Rulebook.Parse<IReadOnlyList<TaskRules>>(provider.GetRequiredService<GameContent>().Rules.Find("tasks")));
        services.AddSingleton<IAccounts, RoomAccounts>();
        services.AddSingleton<Bills>();
        services.AddSingleton<AnswerDesk>();
        services.AddSingleton<Entrance>();

        var known = services.Select(service => service.ServiceType).ToHashSet();
        services.AddNeedsOf(typeof(RoomAccounts), known);
        foreach (Type service in sServices) services.AddWithNeeds(service, known);
    }

    public static void MapBackend(this IEndpointRouteBuilder routes)
    {
        MethodInfo map = typeof(BackendServices).GetMethod(nameof(Map), BindingFlags.NonPublic | BindingFlags.Static)!;
        foreach (Type service in sServices) map.MakeGenericMethod(service).Invoke(null, [routes]);
    }

    public static void LoadBackend(this IServiceProvider services)
    {
        services.GetRequiredService<PlayerService>();
        var store = services.GetRequiredService<AccountStore>();
        var (matches, clock) = (services.GetRequiredService<Matches>(), services.GetRequiredService<ServerClock>());
        // What a full disk has no room for waits for the next start: nobody shall be kept from playing by it.
        store.RunIfThereIsRoom(services.GetRequiredService<Registration>().EraseLeft);
        store.RunIfThereIsRoom(open => matches.BreakOff(open, clock.UtcSeconds));
        services.GetRequiredService<ConfigFiles>();
        // A mistake in the notices shows at once, not when the first player comes.
        _ = services.GetRequiredService<NoticeBoard>().Current;
    }

    /// <summary>For a server that runs on for weeks.</summary>
    public static async Task EraseLeftAsync(this IServiceProvider services)
    {
        var (store, registration) = (services.GetRequiredService<AccountStore>(), services.GetRequiredService<Registration>());
        await store.RunAsync(registration.EraseLeft);
        // one by one, so that nobody waits for thousands
        foreach (var id in await store.RunAsync(registration.FindUnused))
            await store.RunAsync(open => registration.EraseUnused(open, id));
    }

    /// <summary>
    /// Classes built on one that lies in another class, as the calls of a service do. The library's file tells them:
    /// asked for all of its classes, the runtime would load thousands for good.
    /// </summary>
    static unsafe List<Type> InnerHeirs(Assembly assembly)
    {
        if (!assembly.TryGetRawMetadata(out byte* start, out int length)) throw new NotSupportedException($"{assembly} has no file");
        var reader = new MetadataReader(start, length);
        var found = new List<Type>();
        foreach (TypeDefinitionHandle type in reader.TypeDefinitions)
        {
            EntityHandle above = reader.GetTypeDefinition(type).BaseType;
            if (above.Kind != HandleKind.TypeReference) continue;
            if (reader.GetTypeReference((TypeReferenceHandle)above).ResolutionScope.Kind != HandleKind.TypeReference) continue;
            found.Add(assembly.ManifestModule.ResolveType(MetadataTokens.GetToken(type)));
        }
        return found;
    }

    static void Map<T>(IEndpointRouteBuilder routes) where T : class => routes.MapGrpcService<T>();

    static void AddWithNeeds(this IServiceCollection services, Type type, HashSet<Type> known)
    {
        if (!known.Add(type)) return;
        if (type.GetCustomAttribute<TableAttribute>() is { } table)
        {
            services.AddSingleton(type, provider => Rulebook.Parse(provider.GetRequiredService<GameContent>().Rules.Find(table.Name), type));
            return;
        }
        services.AddSingleton(type);
        services.AddNeedsOf(type, known);
    }

    static void AddNeedsOf(this IServiceCollection services, Type type, HashSet<Type> known)
    {
        foreach (ParameterInfo need in type.GetConstructors()[0].GetParameters())
            if (need.ParameterType.Assembly == type.Assembly || need.ParameterType.IsDefined(typeof(TableAttribute)))
                services.AddWithNeeds(need.ParameterType, known);
    }
}
