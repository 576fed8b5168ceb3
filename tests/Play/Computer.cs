using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Runtime.Loader;

namespace Play;

/// <summary>A computer with the game on it. Each loads the game's libraries anew, so that several can play in one test.</summary>
public sealed class Computer : IDisposable
{
    readonly DirectoryInfo mData;
    readonly bool mOwnsData;
    readonly Type mPlayer;
    /// <summary>Context of the game's frames; null until the game has started.</summary>
    SynchronizationContext? mFrames;

    /// <param name="data">The data folder of another computer, to play as the same player; null for a new player.</param>
    public Computer(TestServer server, DirectoryInfo? data = null)
    {
        mOwnsData = data is null;
        mData = data ?? Directory.CreateTempSubdirectory("quorrels-player-");
        Assembly library = new Copy().Open(typeof(Player).Assembly.Location);
        mPlayer = library.GetType(typeof(Player).FullName!)!;
        Do(nameof(Player.StartGame), server.Port, server.RoomPort, mData.FullName, GameFolders.Content);
    }

    public DirectoryInfo Data => mData;

    /// <summary>Signs in a new player, and returns the id.</summary>
    public string Register(string name)
    {
        var newAndId = Do(nameof(Player.SignIn), name);
        return newAndId["new ".Length..];
    }

    /// <summary>Calls a method of <see cref="Player"/> on this computer and returns its result.</summary>
    public string Do(string method, params object[] arguments)
    {
        var outer = SynchronizationContext.Current;
        // After an await, the game's code must continue within the game's own frames. On the test's context, it would run in parallel with them.
        if (mFrames is not null) SynchronizationContext.SetSynchronizationContext(mFrames);
        try
        {
            return (string)mPlayer.GetMethod(method)!.Invoke(obj: null, BindingFlags.DoNotWrapExceptions, binder: null, arguments, culture: null)!;
        }
        finally
        {
            // The first call starts the game, which sets the context of its frames.
            mFrames ??= SynchronizationContext.Current;
            SynchronizationContext.SetSynchronizationContext(outer);
        }
    }

    public void Dispose()
    {
        Do(nameof(Player.Quit));
        if (mOwnsData) EndedGame.Delete(mData);
    }

    /// <summary>All libraries of the game once more, with their own static fields.</summary>
    sealed class Copy() : AssemblyLoadContext("computer")
    {
        internal Assembly Open(string file)
        {
            var library = LoadFromAssemblyPath(file);
            using var code = new PEReader(File.OpenRead(file));
            var names = code.GetMetadataReader();
            // Resolves one type of each referenced library, so that all of them are loaded now. Otherwise a garbage collection might have to load one through
            // this class, and would wait for itself forever.
            foreach (var type in names.TypeReferences.DistinctBy(type => names.GetTypeReference(type).ResolutionScope))
                library.ManifestModule.ResolveType(MetadataTokens.GetToken(type));
            return library;
        }

        protected override Assembly? Load(AssemblyName name)
        {
            var file = Path.Combine(AppContext.BaseDirectory, name.Name + ".dll");
            // All computers share the libraries of .NET and xunit.
            if (!File.Exists(file) || name.Name!.StartsWith("xunit", StringComparison.Ordinal)) return null;
            return Open(file);
        }
    }
}
