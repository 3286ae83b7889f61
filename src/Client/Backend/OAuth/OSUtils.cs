using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Vexo.Backend.OAuth;

/// <summary>A port that a program has open. Nothing in the game uses this file.</summary>
public sealed class Port
{
    public int port_number, pid;
    public string process_name = "", protocol = "", state = "";

    public string name
    {
        get => $"{process_name} ({protocol} port {port_number})";
        set { }
    }
}

/// <summary>Asks Windows which ports are in use, so that a free one can be chosen.</summary>
public static class OSUtils
{
    const string Netstat = "netstat.exe -a -n -o", IPv6Mark = "1.1.1.1";

    public static List<Port> GetNetStatPorts() => GetPorts();

    public static List<Port> GetListeningNetStatPortsForProcess(int pid) => GetPorts(pid.ToString(CultureInfo.InvariantCulture), "LISTENING");

    /// <summary>Runs a command of our own, never one from outside, and waits for all that it writes.</summary>
    public static string RunCommand(string command)
    {
        try
        {
            var start = new ProcessStartInfo("CMD.exe", $"/c \"{command}\"")
            {
                CreateNoWindow = true,
                WindowStyle = ProcessWindowStyle.Hidden,
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            };
            Log.Info($"Starting {start.FileName} {start.Arguments}");
            using var process = Process.Start(start)!;
            var errors = process.StandardError.ReadToEndAsync(); // side by side, or a full pipe would stop the command
            var output = process.StandardOutput.ReadToEnd() + errors.Result;
            process.WaitForExit();
            if (process.ExitCode == 0)
                return output;
            Log.Error($"Command failed {process.ExitCode}\n{output}");
            throw new InvalidOperationException($"Failed running Netstat.exe {process.ExitCode}");
        }
        catch (Exception e)
        {
            throw Logged("Failed running command ", e);
        }
    }

    public static string LookupProcess(int pid)
    {
        try
        {
            using var process = Process.GetProcessById(pid);
            return process.ProcessName;
        }
        catch (Exception e) when (e is ArgumentException or InvalidOperationException)
        {
            return "-";
        }
    }

    /// <summary>The ports of those lines that hold every filter.</summary>
    public static List<Port> ParseNetstatOutput(string output, params string[] filters) =>
        [.. output.Split("\r\n").Where(line => line.ContainsAll(filters)).Select(ParseLine).OfType<Port>()];

    static Port? ParseLine(string line) => Regex.Split(line, @"\s+") switch
    {
        [_, "TCP", var local, _, var state, var pid, ..] => NewPort("TCP", local, state, pid),
        [_, "UDP", var local, _, var pid, ..] => NewPort("UDP", local, "", pid),
        _ => null,
    };

    static Port NewPort(string protocol, string localAddress, string state, string pid)
    {
        var local = Regex.Replace(localAddress, @"\[.*?\]", IPv6Mark);
        var process = int.Parse(pid, CultureInfo.InvariantCulture);
        return new()
        {
            protocol = protocol + (local == localAddress ? "v4" : "v6"),
            port_number = int.Parse(local.Split(':')[1], CultureInfo.InvariantCulture),
            state = state,
            pid = process,
            process_name = LookupProcess(process),
        };
    }

    static List<Port> GetPorts(params string[] filters)
    {
        try
        {
            return ParseNetstatOutput(RunCommand(Netstat), filters);
        }
        catch (Exception e)
        {
            throw Logged("Failed running Netstat.exe ", e);
        }
    }

    static InvalidOperationException Logged(string what, Exception cause)
    {
        Log.Error(what + cause.Message);
        return new(what + cause.Message, cause);
    }
}

public static class Extensions
{
    public static bool ContainsAll(this string text, params string[] values) => values.All(text.Contains);
}
