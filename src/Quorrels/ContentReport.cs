using Engine;
using Rules;
using Server;

namespace Quorrels;

/// <summary>Checks the content and prints the errors.</summary>
static class ContentReport
{
    internal static int Run(CommandLine command)
    {
        string content = Folders.FindContent();
        App.Start(new AppOptions(content, Folders.OpenData(command.Data), Headless: true));
        string[] problems = [.. RulesCheck.FindProblems(content, typeof(GameContent).Assembly)];
        // What the rules refer to can only be checked once the rules can be read.
        if (problems.Length == 0) problems = [.. ContentCheck.Run()];
        App.Quit();
        foreach (var problem in problems) Console.WriteLine(problem);
        Console.WriteLine(problems.Length == 0 ? "The content is in order." : $"{problems.Length} problems.");
        return problems.Length == 0 ? 0 : 1;
    }
}
