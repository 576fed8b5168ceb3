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
        return Fail(error.Message);
    }
}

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
