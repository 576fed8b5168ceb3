using Microsoft.Extensions.Logging;
using Protocol;

namespace Server;

/// <summary>Writes warnings and errors of the web server libraries to <see cref="ErrorOutput"/>, like those of the game server itself.</summary>
public sealed class FaultLog : ILoggerProvider
{
    public ILogger CreateLogger(string categoryName) => new OfCategory(categoryName);

    public void Dispose()
    {
    }

    sealed class OfCategory(string name) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        // The logging of the web server already leaves out everything below warnings.
        public bool IsEnabled(LogLevel logLevel) => logLevel != LogLevel.None;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            // Lines with the same first word share a limit, so each category has its own.
            string firstWord = name + ":";
            ErrorOutput.WriteLine(kind: firstWord, () => $"{firstWord} {formatter(state, exception)} {exception}".TrimEnd());
        }
    }
}
