using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using Grpc.Core;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.DependencyInjection;

namespace Server;

/// <summary>
/// Registers the parts of the backend for dependency injection. The gRPC services are found by their base classes, and the types that their constructors
/// ask for are registered with them. Records with a <see cref="TableAttribute"/> are read from their tables.
/// </summary>
public static class BackendServices
{
    static readonly Type[] sServices = [.. FindClassesWithNestedBase(typeof(BackendServices).Assembly)
        .Where(type => type.BaseType!.IsDefined(typeof(BindServiceMethodAttribute), inherit: false))];

    public static void AddBackend(this IServiceCollection services, LocalServerOptions options, ServerClock clock)
    {
        services.AddSingleton(options);
        services.AddSingleton(clock);
        services.AddSingleton(options.Seed is { } seed ? new Random(seed) : new Random());
        services.AddSingleton(new GameContent(options.ContentFolder));
        // Created by the container, which disposes only of what it has created.
        services.AddSingleton(_ => new AccountStore(options.DataFolder));
        services.AddSingleton(new NoticeBoard(options.DataFolder));
        services.AddSingleton(new EventLog(options.DataFolder));
        services.AddSingleton(provider => Seasons.Load(provider.GetRequiredService<AccountStore>(), clock));
        services.AddSingleton(provider => Rulebook.Parse<IReadOnlyList<TaskRules>>(provider.GetRequiredService<GameContent>().Rules.Find("tasks")));
        services.AddSingleton<IAccounts, RoomAccounts>();
        services.AddSingleton<Bills>();
        services.AddSingleton<AnswerLimit>();
        services.AddSingleton<HandshakeQueue>();

        var known = services.Select(service => service.ServiceType).ToHashSet();
        // RoomAccounts is the only class registered above whose constructor asks for types that aren't registered yet.
        foreach (Type dependency in DependenciesOf(typeof(RoomAccounts))) services.AddWithDependencies(dependency, known);
        foreach (Type service in sServices) services.AddWithDependencies(service, known);
    }

    public static void MapBackend(this IEndpointRouteBuilder routes)
    {
        MethodInfo map = typeof(BackendServices).GetMethod(nameof(Map), BindingFlags.NonPublic | BindingFlags.Static)!;
        foreach (Type service in sServices) map.MakeGenericMethod(service).Invoke(obj: null, [routes]);
    }

    /// <summary>Creates the main parts of the backend, so that the first caller doesn't wait for them, and does the work that is due at each start.</summary>
    public static void LoadBackend(this IServiceProvider services)
    {
        // Also creates everything that this service needs, such as the catalogue of items.
        services.GetRequiredService<PlayerService>();
        var store = services.GetRequiredService<AccountStore>();
        var matches = services.GetRequiredService<Matches>();
        var clock = services.GetRequiredService<ServerClock>();
        // Erases the accounts that are due, and ends the matches that still ran when the server stopped. If the disk is too full, this is skipped, so that the
        // server can still start.
        store.RunIfThereIsRoom(services.GetRequiredService<Registration>().EraseDue);
        store.RunIfThereIsRoom(transaction => matches.BreakOff(transaction, clock.UtcSeconds));
        // Reads the files that clients download.
        services.GetRequiredService<ConfigFiles>();
        // Reads the notices, so that a mistake in them shows now and not when the first player comes.
        _ = services.GetRequiredService<NoticeBoard>().Current;
    }

    /// <summary>Erases accounts whose deletion was requested and is due, and unused ones. Called every day, since a server may run for weeks.</summary>
    public static async Task EraseAbandonedAsync(this IServiceProvider services)
    {
        var store = services.GetRequiredService<AccountStore>();
        var registration = services.GetRequiredService<Registration>();
        await store.RunAsync(registration.EraseDue);
        // Accounts are erased one by one, so that no player has to wait until thousands of them are gone.
        foreach (var id in await store.RunAsync(registration.FindUnused))
            await store.RunAsync(transaction => registration.EraseUnused(transaction, id));
    }

    /// <summary>
    /// Finds the classes whose base class is nested in a class of another assembly, as that of every gRPC service is. They are read from the assembly's
    /// metadata, since asking the assembly for its types would load thousands of them for good.
    /// </summary>
    static unsafe List<Type> FindClassesWithNestedBase(Assembly assembly)
    {
        if (!assembly.TryGetRawMetadata(out byte* start, out int length)) throw new NotSupportedException($"{assembly} has no file");
        var reader = new MetadataReader(start, length);
        var found = new List<Type>();
        foreach (TypeDefinitionHandle type in reader.TypeDefinitions)
        {
            EntityHandle baseType = reader.GetTypeDefinition(type).BaseType;
            if (baseType.Kind != HandleKind.TypeReference) continue;
            // The scope of a nested class is the class around it.
            if (reader.GetTypeReference((TypeReferenceHandle)baseType).ResolutionScope.Kind != HandleKind.TypeReference) continue;
            found.Add(assembly.ManifestModule.ResolveType(MetadataTokens.GetToken(type)));
        }
        return found;
    }

    static void Map<T>(IEndpointRouteBuilder routes) where T : class => routes.MapGrpcService<T>();

    /// <summary>Registers a type, and then the types that its constructor asks for. Does nothing if the type is known already.</summary>
    static void AddWithDependencies(this IServiceCollection services, Type type, HashSet<Type> known)
    {
        if (!known.Add(type)) return;
        if (type.GetCustomAttribute<TableAttribute>() is { } table)
        {
            services.AddSingleton(type, provider => Rulebook.Parse(provider.GetRequiredService<GameContent>().Rules.Find(table.Name), type));
            return;
        }
        services.AddSingleton(type);
        foreach (Type dependency in DependenciesOf(type)) services.AddWithDependencies(dependency, known);
    }

    /// <summary>The types that a constructor asks for. Of other libraries, only tables count, since classes such as Random are registered already.</summary>
    static IEnumerable<Type> DependenciesOf(Type type) => type.GetConstructors()[0].GetParameters()
        .Select(parameter => parameter.ParameterType)
        .Where(dependency => dependency.Assembly == type.Assembly || dependency.IsDefined(typeof(TableAttribute)));
}
