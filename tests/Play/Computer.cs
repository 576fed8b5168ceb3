using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Runtime.Loader;

namespace Play;

/// <summary>A computer with the game on it. Each loads the program anew, so that two can play in one test.</summary>
public sealed class Computer : IDisposable
{
    readonly DirectoryInfo mData;
    readonly bool mOwnsData;
    readonly Type mPlayer;
    SynchronizationContext? mFrames;

    /// <param name="data">The folder of an earlier start; a new player if there is none.</param>
    public Computer(TestServer server, DirectoryInfo? data = null)
    {
        mOwnsData = data is null;
        mData = data ?? Directory.CreateTempSubdirectory("quorrels-player-");
        mPlayer = new Copy().Open(typeof(Player).Assembly.Location).GetType(typeof(Player).FullName!)!;
        Do(nameof(Player.StartGame), server.Port, server.RoomPort, mData.FullName, GameFolders.Content);
    }

    public DirectoryInfo Data => mData;

    /// <summary>Lets the player of this computer do something, and tells what came of it.</summary>
    public string Do(string what, params object[] with)
    {
        var outer = SynchronizationContext.Current;
        // what the game awaits goes on in its frames; left to the test's context it would run beside them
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

    /// <summary>All of the game's libraries again, with statics of their own.</summary>
    sealed class Copy() : AssemblyLoadContext("computer")
    {
        internal Assembly Open(string file)
        {
            var library = LoadFromAssemblyPath(file);
            using var code = new PEReader(File.OpenRead(file));
            var names = code.GetMetadataReader();
            // One type of each library that it uses. Else a collection which comes across a call with such a type would ask here for that library,
            // and wait for itself for ever.
            foreach (var type in names.TypeReferences.DistinctBy(type => names.GetTypeReference(type).ResolutionScope))
                library.ManifestModule.ResolveType(MetadataTokens.GetToken(type));
            return library;
        }

        protected override Assembly? Load(AssemblyName name)
        {
            var file = Path.Combine(AppContext.BaseDirectory, name.Name + ".dll");
            return File.Exists(file) && !name.Name!.StartsWith("xunit", StringComparison.Ordinal) ? Open(file) : null;
        }
    }
}
