using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Runtime.Loader;

namespace Play;

/// <summary>A computer with the game on it. Each loads the game's libraries anew, so that two can play in one test.</summary>
public sealed class Computer : IDisposable
{
    readonly DirectoryInfo mData;
    readonly bool mOwnsData;
    readonly Type mPlayer;
    SynchronizationContext? mFrames;

    /// <param name="data">The folder of an earlier start; null for a new player.</param>
    public Computer(TestServer server, DirectoryInfo? data = null)
    {
        mOwnsData = data is null;
        mData = data ?? Directory.CreateTempSubdirectory("quorrels-player-");
        Assembly library = new Copy().Open(typeof(Player).Assembly.Location);
        mPlayer = library.GetType(typeof(Player).FullName!)!;
        Do(nameof(Player.StartGame), server.Port, server.RoomPort, mData.FullName, GameFolders.Content);
    }

    public DirectoryInfo Data => mData;

    /// <summary>Calls a method of <see cref="Player"/> on this computer and returns its result.</summary>
    public string Do(string what, params object[] with)
    {
        var outer = SynchronizationContext.Current;
        // After an await, the game's code must continue within the game's own frames. On the test's context, it would run in parallel with them.
        if (mFrames is not null) SynchronizationContext.SetSynchronizationContext(mFrames);
        try
        {
            return (string)mPlayer.GetMethod(what)!.Invoke(null, BindingFlags.DoNotWrapExceptions, null, with, null)!;
        }
        finally
        {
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
            // Loads all libraries that this one uses. Otherwise a garbage collection might have to load one through this class, and would wait for itself
            // forever.
            foreach (var type in names.TypeReferences.DistinctBy(type => names.GetTypeReference(type).ResolutionScope))
                library.ManifestModule.ResolveType(MetadataTokens.GetToken(type));
            return library;
        }

        protected override Assembly? Load(AssemblyName name)
        {
            var file = Path.Combine(AppContext.BaseDirectory, name.Name + ".dll");
            if (!File.Exists(file) || name.Name!.StartsWith("xunit", StringComparison.Ordinal)) return null;
            return Open(file);
        }
    }
}
