/*
 * Reads the arguments, runs a content check, a server or the game, and returns the exit code. A
 * problem in the arguments wins over a request for help.
 */
using Engine;
using Quorrels;

return CommandLine.Read(args) switch
{
    { Problem: { } problem } => Fail(problem, CommandLine.Help),
    { ShowHelp: true } => Print(CommandLine.Help),
    var command => Run(command),
};

static int Run(CommandLine command)
{
    // Only a StartException becomes a message and exit code 1; other exceptions pass through.
    try
    {
        // Checking wins if Serve is set too.
        if (command.Check) return ContentReport.Run(command);
        return command.Serve ? ServerProgram.Run(command) : GameProgram.Run(command);
    }
    catch (StartException error)
    {
        int code = Fail(error.Message);
        if (IsStartedFromMenu(command)) MessageBox.Show(error.Message);
        return code;
    }
}

// If the game was started from a menu, there is no terminal to show errors in.
static bool IsStartedFromMenu(CommandLine command) =>
    Console.IsErrorRedirected && command is { Serve: false, Check: false, Gallery: null, Drive: false, Headless: false };

static int Fail(params string[] lines)
{
    foreach (var line in lines) Console.Error.WriteLine(line);
    return 1;
}

static int Print(string text)
{
    Console.WriteLine(text);
    return 0;
}
