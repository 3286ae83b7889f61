using System.Globalization;
using static System.Globalization.CultureInfo;

namespace Quillfen.Tallyvale;

public sealed partial class NbrRecoFile
{
    /// <summary>One written digit: its strokes, what was read, what was meant and how long the pen took. As text it has one item on each line.</summary>
    public sealed class Info(bool isWrittenNow)
    {
        /// <summary>The oldest texts name no version and end with the time of writing; the first version ends with the readability.</summary>
        public enum VersionType { UNSUPPORTED = 0, V1 = 1, V2 = 2, MAX = 3, LAST = V2 }

        /// <summary>Where the middle of a sample that was read comes to lie.</summary>
        static readonly Vector2 readCentre = new(-2, 10);

        public VersionType m_Version = VersionType.LAST;
        public List<List<Vector2>> m_LLPnt = [];
        public bool m_LetterFound;
        public string m_NameLetterFound = "";
        public float m_ScaleLetterFound;
        public DateTime m_TimeOfWriting = isWrittenNow ? Clock.LocalNow : default;
        public string m_NameLetterTarget = "-1";
        public int m_ReadabilityTarget;

        /// <summary>How long the pen was up before each stroke but the first, and how long it was down for each.</summary>
        public List<long> m_TimeBetweenStrokeInTicks = [], m_TimeDrawingStrokeInTicks = [];

        public static string VersionToString(VersionType version) => version switch { VersionType.V1 => "V1", VersionType.V2 => "V2", _ => "Unsupported" };
        public static VersionType StringToVersion(string? text) => text switch { "V1" => VersionType.V1, "V2" => VersionType.V2, _ => VersionType.UNSUPPORTED };
        public static string RemoveSlashR(string text) => text.Replace("\r", "", StringComparison.Ordinal);

        public void MoveLetter(float dx, float dy) => m_LLPnt = m_LLPnt.ConvertAll(stroke => stroke.ConvertAll(point => point + new Vector2(dx, dy)));

        public override string ToString()
        {
            object[] lines =
            [
                VersionToString(m_Version),
                m_LLPnt.Count,
                .. m_LLPnt.SelectMany(static stroke => Counted(stroke.ConvertAll(static point => FormattableString.Invariant($"({point.X:#.0000},{point.Y:#.0000})")))),
                m_LetterFound, m_NameLetterFound, m_ScaleLetterFound, m_TimeOfWriting.ToString(InvariantCulture),
                m_NameLetterTarget, m_ReadabilityTarget,
                .. Counted(m_TimeBetweenStrokeInTicks.ConvertAll(static ticks => ticks.ToString(InvariantCulture))),
                .. Counted(m_TimeDrawingStrokeInTicks.ConvertAll(static ticks => ticks.ToString(InvariantCulture))),
            ];
            return string.Concat(lines.Select(static line => Convert.ToString(line, InvariantCulture) + "\r\n"));

            static object[] Counted(List<string> pieces) => [pieces.Count, string.Join(';', pieces)];
        }

        /// <exception cref="FormatException">A line or a point is missing, or a number is none.</exception>
        public void Parse(string text)
        {
            var lines = new Queue<string>(RemoveSlashR(text).Split('\n'));
            m_Version = StringToVersion(lines.Peek());
            if (m_Version == VersionType.UNSUPPORTED)
                Log.Warning("NbrRecoFile: Unsuported file version");
            else
                Next();

            m_LLPnt = [];
            for (var strokes = Whole(); strokes > 0; strokes--)
                m_LLPnt.Add(Pieces("NbrRecoFile: Error in reading NbPnt NbPnt", "Pnt", mayBeEmpty: false).ConvertAll(ReadPoint));
            if (m_LLPnt.SelectMany(static stroke => stroke).ToList() is [_, ..] points && readCentre - LLPntUtil.CenterOfLPoints(points) is var way)
                MoveLetter(way.X, way.Y);
            (m_LetterFound, m_NameLetterFound) = (bool.Parse(Next()), Next());
            (m_ScaleLetterFound, m_TimeOfWriting) = (float.Parse(Next(), InvariantCulture), Date(Next()));
            if (m_Version < VersionType.V1)
                return;
            (m_NameLetterTarget, m_ReadabilityTarget) = (Next(), Whole());
            if (m_Version < VersionType.V2)
                return;
            m_TimeBetweenStrokeInTicks = Times("Error in reading NbTimeUp NbTimeUp", "timeUp");
            m_TimeDrawingStrokeInTicks = Times("Error in reading NbTimeDown NbTimeDown", "timeDown");

            string Next() => lines.TryDequeue(out var line) ? line : throw new FormatException("The sample ends too soon.");
            int Whole() => int.Parse(Next(), InvariantCulture);

            // Older samples have it in the form of their writer's country.
            static DateTime Date(string text) =>
                DateTime.TryParseExact(text, "G", InvariantCulture, DateTimeStyles.None, out var date) ? date : DateTime.Parse(text, GetCultureInfo(CurrentCulture.Name));
            List<long> Times(string complaint, string name) => Pieces(complaint, name, mayBeEmpty: true).ConvertAll(static ticks => long.Parse(ticks, InvariantCulture));

            // A count on one line, and that many pieces on the next.
            List<string> Pieces(string complaint, string name, bool mayBeEmpty)
            {
                var (count, pieces) = (Whole(), Next().Split(';'));
                if (count != pieces.Length && !(mayBeEmpty && count == 0))
                    Log.Warning($"{complaint} = {count} {name}.Lentgh = {pieces.Length}");
                return count >= 0 && count <= pieces.Length ? [.. pieces[..count]] : throw new FormatException($"A line has fewer than {count} pieces.");
            }
        }

        static Vector2 ReadPoint(string text) => text.Split('(', ')', ',') is [_, var x, var y, ..]
            ? new(float.Parse(x, NumberStyles.Float, InvariantCulture), float.Parse(y, NumberStyles.Float, InvariantCulture))
            : throw new FormatException($"\"{text}\" is no point.");
    }
}
