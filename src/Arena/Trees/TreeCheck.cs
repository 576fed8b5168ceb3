/*
 * Grows each tree file in turn on one temporary node, and yields a message for each that can't be
 * read.
 */
using Engine;

namespace Arena;

/// <summary>Checks that every behaviour tree can be read.</summary>
sealed class TreeCheck : IChecksContent
{
    public IEnumerable<string> FindProblems()
    {
        var bot = new Node("Tree check");
        var tree = bot.Add<BehaviorTree>();
        foreach (var name in ContentFiles.Names(within: "", "trees"))
        {
            var problem = "";
            // C# allows no yield return in a try block with a catch, so the message is carried
            // out.
            try { tree.Grow(File.ReadAllText(ContentFiles.Find(name, "trees")!), name); }
            catch (Exception fault) when (fault is InvalidDataException or System.Xml.XmlException) { problem = fault.Message; }
            if (problem != "") yield return problem;
        }
        bot.Destroy();
    }
}
