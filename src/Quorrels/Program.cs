using Engine;
using Quorrels;

return CommandLine.Read(args) switch
{
    { Problem: { } problem } => Fail(problem, CommandLine.Help),
    { ShowHelp: true } => Tell(CommandLine.Help),
    var command => Run(command),
};

static int Run(CommandLine command)
{
    try
    {
        if (command.Check) return ContentReport.Run(command);
        return command.Serve ? ServerProgram.Run(command) : GameProgram.Run(command);
    }
    catch (StartException error)
    {
        int code = Fail(error.Message);
        if (IsAtDesktop(command)) MessageBox.Show(error.Message);
        return code;
    }
}

// Who starts the game from a menu has no terminal to read in.
static bool IsAtDesktop(CommandLine command) =>
    Console.IsErrorRedirected && command is { Serve: false, Check: false, Gallery: null, Drive: false, Headless: false };

static int Fail(params string[] lines)
{
    foreach (var line in lines) Console.Error.WriteLine(line);
    return 1;
}

static int Tell(string text)
{
    Console.WriteLine(text);
    return 0;
}
